// Sets the day of a calendar that takes no typing, by the calendar's own means. Answers whether it knew how.
(
  /**
   * @this {any}
   * @param {number} year
   * @param {number} month
   * @param {number} day
   */
  function (year, month, day) {
    const date = new Date(year, month - 1, day),
      field = this.ownerDocument.defaultView?.jQuery?.(this);
    if (this._flatpickr) this._flatpickr.setDate(date, true);
    else if (field?.datepicker && field.data('datepicker')) {
      field.datepicker(field.data('datepicker').setDate || field.hasClass('hasDatepicker') ? 'setDate' : 'update', date);
      field.trigger('change');
    } else return false;
    return true;
  }
)
