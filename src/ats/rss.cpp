/*
 * Reads an RSS feed with libxml2's pull reader, so that one item at a time is held as a tree of
 * Elements. Feed wraps the reader and keeps the first error; readFeed drives it, skips what isn't
 * an item or title of the channel and hands each finished item to the callback. After a step
 * fails, the error must be looked at, because the end of the feed and a failure both end the loop.
 */
#include <libxml/parser.h>
#include <libxml/xmlreader.h>

#include <memory>

#include "ats/rss_internal.h"
#include "base/text.h"
#include "base/xml.h"

namespace quillon::ats {
namespace {

constexpr int mostElements = 1000;  // of one item
constexpr std::string_view acceptedEncoding = "UTF-8";

std::string_view viewOf(const xmlChar* text) {
  return text ? std::string_view(reinterpret_cast<const char*>(text)) : std::string_view();
}

// Walks over the feed. Every step either gives the next node or ends the reading.
class Feed {
 public:
  explicit Feed(std::string_view feed) {
    // A static's initialiser runs once, even with several threads, so the parser is set up before
    // its first use.
    static const bool once = (xmlInitParser(), true);
    (void)once;
    // Such a feed never reaches the parser. The reader stays null, and next() ends at once with
    // this error kept.
    if (xml::definesEntities(feed)) {
      error_ = "it declares a document type";
      return;
    }
    reader_.reset(xmlReaderForMemory(feed.data(), int(feed.size()), nullptr, nullptr,
                                     XML_PARSE_NONET | XML_PARSE_NOCDATA | XML_PARSE_COMPACT));
    // The handler holds this object's address, so a Feed must not be moved once it is built.
    if (reader_) xmlTextReaderSetStructuredErrorHandler(reader_.get(), &Feed::keepError, this);
  }

  bool next() {
    const int step = reader_ ? xmlTextReaderRead(reader_.get()) : -1;
    // A step of 0 is the plain end and leaves no error; a negative one is a failure, and gets this
    // text if the handler kept none.
    if (step < 0 && error_.empty()) error_ = "not well formed";
    if (step != 1 || !error_.empty()) return false;
    if (type() == XML_READER_TYPE_ENTITY_REFERENCE)
      error_ = "entity " + text::quoted(name()) + " is not defined";
    else if (const auto encoding = viewOf(xmlTextReaderConstEncoding(reader_.get()));
             !encoding.empty() && !text::equalFold(encoding, acceptedEncoding))
      error_ = "encoding " + text::quoted(encoding) + " is not UTF-8";
    return error_.empty();
  }
  int type() const { return xmlTextReaderNodeType(reader_.get()); }
  int depth() const { return xmlTextReaderDepth(reader_.get()); }
  bool isEmpty() const { return xmlTextReaderIsEmptyElement(reader_.get()) == 1; }
  bool isText() const {
    return type() == XML_READER_TYPE_TEXT || type() == XML_READER_TYPE_CDATA ||
           type() == XML_READER_TYPE_SIGNIFICANT_WHITESPACE;
  }
  std::string_view name() const { return viewOf(xmlTextReaderConstLocalName(reader_.get())); }
  // libxml2 may free the value at the next step, so it must be copied before next() is called.
  std::string_view value() const { return viewOf(xmlTextReaderConstValue(reader_.get())); }
  const std::string& error() const { return error_; }

  // The element that was just begun, to its end. Elements beyond `room` are passed over.
  void read(Element& element, int& room) {
    element.Name = name();
    // An empty element such as <link/> has no end node. Without this return the loop below would
    // run on past it.
    if (isEmpty()) return;
    const int own = depth();
    // The end node has the same depth as its start, while those of inner elements lie deeper, so
    // depth alone finds the right one.
    while (next() && !(type() == XML_READER_TYPE_END_ELEMENT && depth() == own)) {
      if (isText()) element.Text += value();
      if (type() != XML_READER_TYPE_ELEMENT) continue;
      // The room is shared by the whole tree of the item, not counted anew for each level. When it
      // is used up, inner elements are skipped but the text of this one is still gathered.
      if (room > 0) {
        --room;
        read(element.Children.emplace_back(), room);
      } else {
        pass();
      }
    }
  }
  void pass() {  // over the element that was just begun
    if (isEmpty()) return;
    const int own = depth();
    while (next() && !(type() == XML_READER_TYPE_END_ELEMENT && depth() == own)) {}
  }

 private:
  static void keepError(void* self, xmlErrorPtr error) {
    std::string& kept = static_cast<Feed*>(self)->error_;
    // Warnings are ignored. The first error is kept, as later ones are often just its
    // consequences.
    if (error && error->level >= XML_ERR_ERROR && kept.empty())
      kept = fmt::format("line {}: {}", error->line, text::trim(error->message ? error->message : "not well formed"));
  }
  struct Free {
    void operator()(xmlTextReader* reader) const { xmlFreeTextReader(reader); }
  };
  std::unique_ptr<xmlTextReader, Free> reader_;
  std::string error_;
};

}  // namespace

// The pointer leads into Children and lasts until that vector changes.
const Element* Element::child(std::string_view name) const {
  const auto found =
      std::find_if(Children.rbegin(), Children.rend(), [&](const Element& element) { return element.Name == name; });
  return found == Children.rend() ? nullptr : &*found;
}
std::string_view Element::text(std::string_view name) const {
  const Element* element = child(name);
  return element ? std::string_view(element->Text) : std::string_view();
}

// Items are handed over while the feed is still being read, so a feed that breaks later answers a
// failure after some calls of the callback.
Result<std::string> readFeed(std::string_view xml, const std::function<void(const Element&)>& item) {
  Feed feed(xml);
  std::string title;
  // rss (0) / channel (1) / item (2)
  bool inChannel = false;
  while (feed.next()) {
    if (feed.type() == XML_READER_TYPE_END_ELEMENT && feed.depth() == 0)
      break;  // what follows the feed isn't looked at
    if (feed.type() != XML_READER_TYPE_ELEMENT) continue;
    // Remembers which element at depth 1 is open, so that items outside a channel are passed over.
    if (feed.depth() == 1) inChannel = feed.name() == "channel";
    if (feed.depth() != 2) continue;
    if (!inChannel || (feed.name() != "item" && feed.name() != "title")) {
      feed.pass();
      continue;
    }
    Element element;
    int room = mostElements;
    feed.read(element, room);
    // An item cut short by an error is not handed on.
    if (!feed.error().empty()) break;
    if (element.Name == "item")
      item(element);
    else
      title = std::move(element.Text);
  }
  if (!feed.error().empty()) return fail("{}", feed.error());
  return title;
}

}  // namespace quillon::ats
