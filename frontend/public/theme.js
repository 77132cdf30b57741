// Runs before the first paint, so that the window never flashes the other theme.
(function () {
  var theme = null
  try {
    theme = localStorage.getItem('ql.theme')
  } catch (error) {
    // Without storage the page follows the computer.
  }
  if (theme !== 'light' && theme !== 'dark') {
    theme = matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light'
  }
  document.documentElement.setAttribute('data-theme', theme)
})()
