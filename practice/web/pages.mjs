// The pages that the game opens in the browser, in the browser's language. A real deployment has its own.
const PAGES = {
  privacy: {
    en: ['Privacy', 'This server runs on somebody\'s own machine. It keeps your name, your e-mail address, what you own and what you did there, '
      + 'and your password only as a fingerprint. Nothing is sent anywhere else, and what you say in voice chat is not kept. '
      + 'Delete your account in the game, and it is gone.'],
    vi: ['Quyền riêng tư', 'Máy chủ này chạy trên máy riêng của một người chơi. Tên, địa chỉ email, đồ đạc và nhật ký của bạn được lưu ở đó, '
      + 'còn mật khẩu chỉ được lưu dưới dạng mã băm. Không có gì được gửi đi nơi khác, và nội dung trò chuyện bằng giọng nói không được lưu lại. '
      + 'Khi bạn xóa tài khoản trong trò chơi, mọi thứ cũng mất theo.'],
  },
  terms: {
    en: ['Terms', 'This is a server to practise on. Be kind to those who play along. Nothing here costs real money, and whoever runs the server may begin anew at any time.'],
    vi: ['Điều khoản', 'Đây là máy chủ để luyện tập. Hãy tử tế với những người cùng chơi. Ở đây không có gì tốn tiền thật, và chủ máy chủ có thể bắt đầu lại từ đầu bất cứ lúc nào.'],
  },
  news: {
    en: ['News', 'The village gate is open. Clans settle in the meadow, and whoever has turrets there is raided now and then. Wild pets have been seen, too, and the mounts fight in the arena. The clock beside the map tells what happens when.'],
    vi: ['Tin tức', 'Cổng làng đã mở. Các bang hội đang lập lãnh địa trên đồng cỏ; bang nào có nỏ pháo hay đại bác thì thỉnh thoảng bị đánh phá. Ở đó còn có thú hoang xuất hiện, và thú cưỡi thì so tài ở đấu trường. Đồng hồ cạnh bản đồ cho biết khi nào có sự kiện.'],
  },
  community: {
    en: ['Community', 'Others on your network can play along: start the game with "./play --share", and tell them the address that it prints. In the village, the herald knows about clans.'],
    vi: ['Cộng đồng', 'Những người cùng mạng có thể chơi chung với bạn: hãy mở trò chơi bằng "./play --share" rồi cho họ biết địa chỉ hiện ra. Trong làng, sứ giả biết chuyện bang hội.'],
  },
};

const STYLE = 'body { max-width: 34em; margin: 4em auto; padding: 0 1em; font: 18px/1.6 sans-serif; background: #f1e3c4; color: #3b2a20 }';

export function addPageRoutes(app) {
  for (const [name, texts] of Object.entries(PAGES)) {
    app.get(`/${name}`, (request, response) => {
      const language = request.acceptsLanguages('en', 'vi') || 'en';
      const [title, text] = texts[language];
      response.send(`<!doctype html><html lang="${language}"><meta charset="utf-8"><title>${title}</title><style>${STYLE}</style><h1>${title}</h1><p>${text}</p></html>`);
    });
  }
}
