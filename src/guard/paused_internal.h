#pragma once
// A request that waits in the browser until the guard has decided about it.
#include <map>

#include "base/text.h"
#include "guard/expected_answers.h"

namespace quillon::guard::detail {

// With Verdict::PassAndAnswer the site's answer waits in the same way.
struct Paused {
  struct Request {
    std::string method, url, postData;  // without files
    bool hasPostData = false;           // there is a body, though it may be too long to be reported
    std::map<std::string, std::string> headers;
    static void fields(auto& self, auto&& field) {
      field("method", self.method);
      field("url", self.url);
      field("postData", self.postData);
      field("hasPostData", self.hasPostData);
      field("headers", self.headers);
    }
  };
  std::string requestId, redirectedRequestId, frameId, resourceType;
  Request request;
  int responseStatusCode = 0;
  std::string responseErrorReason;
  struct Header {
    std::string name, value;
    static void fields(auto& self, auto&& field) {
      field("name", self.name);
      field("value", self.value);
    }
  };
  std::vector<Header> responseHeaders;
  static void fields(auto& self, auto&& field) {
    field("requestId", self.requestId);
    field("redirectedRequestId", self.redirectedRequestId);
    field("frameId", self.frameId);
    field("resourceType", self.resourceType);
    field("request", self.request);
    field("responseStatusCode", self.responseStatusCode);
    field("responseErrorReason", self.responseErrorReason);
    field("responseHeaders", self.responseHeaders);
  }
  bool answered() const { return responseStatusCode != 0 || !responseErrorReason.empty(); }

  bool isReading() const {  // only an address
    return text::equalFold(request.method, "GET") || text::equalFold(request.method, "HEAD") ||
           text::equalFold(request.method, "OPTIONS");
  }
  // Whether the page may be waiting for the answer.
  bool isAwaited() const { return resourceType == "Document" || isByScript(); }
  bool isByScript() const { return resourceType == "XHR" || resourceType == "Fetch"; }
  std::string_view type() const {  // of its body
    for (const auto& [name, value] : request.headers)
      if (text::equalFold(name, "Content-Type")) return value;
    return {};
  }
  Content content() const { return ReadContent(type(), request.postData); }
};

enum class Verdict {
  Pass,
  PassAndAnswer,  // the answer must wait too
  Recall,         // the page gets an earlier answer of the same address, and the site hears nothing
  Refuse,
  Abort,  // refuses a form that would replace the page; the page stays
};

}  // namespace quillon::guard::detail
