namespace Korvo.LocalServer;

using System.Globalization;
using System.Net;
using System.Text;

/// <summary>
/// The common layout of all web pages. A page consists of a title and HTML:
/// <c>WebPage.Create(texts, "Shop", $"&lt;p&gt;Hello {name}&lt;/p&gt;")</c>. Inserted values are escaped, unless they
/// are such interpolated strings themselves, or lists of them. A form posts to the address of its page;
/// <see cref="WebRequest.GetFormValue"/> reads the fields.
/// </summary>
static class WebPage
{
    const string Style = """
        * { box-sizing: border-box }
        body { margin: 0; min-height: 100vh; padding: 24px; font: 18px/1.5 "Open Sans", "Segoe UI", sans-serif; color: #14182B;
            background: #122F43 linear-gradient(#1C5269, #122F43) fixed }
        main { max-width: 720px; margin: 4vh auto; padding: 8px 36px 28px; border: 4px solid #E5A443; border-radius: 22px;
            background: linear-gradient(#FFF6E0, #F3DDB3); box-shadow: 0 0 0 3px #9A5B22, 0 14px 40px #06121C99 }
        h1 { font-size: 30px; color: #B0480F } h2 { font-size: 22px; color: #B0480F } a { color: #295878 } small { color: #7A5C4A }
        nav { max-width: 720px; margin: 0 auto; color: #FFD45E; font-weight: 800; font-size: 22px }
        label { display: block; margin: 14px 0 } table { width: 100%; border-collapse: collapse }
        th, td { padding: 8px; text-align: left; border-bottom: 1px solid #E5A44380 }
        input { display: block; width: 100%; padding: 10px 14px; font: inherit; border: 2px solid #3F7F97; border-radius: 10px; background: #FFFDF6 }
        button, .button { display: inline-block; margin: 8px 12px 8px 0; padding: 10px 28px; font: inherit; font-weight: 800; color: #FFF8E8;
            text-decoration: none; text-shadow: 0 1px 3px #4A1B10; cursor: pointer; border: 2px solid #4A1B10; border-radius: 14px;
            background: linear-gradient(#FFBE3D, #F27A1A); box-shadow: inset 0 -5px #B0480F }
        .quiet { border-color: #0F2A3D; background: linear-gradient(#86BEDD, #4380AB); box-shadow: inset 0 -5px #295878 }
        .bad { color: #B02424; font-weight: 700 } .good { color: #1F6B1A; font-weight: 700 }
        @media (max-width: 560px) {
            body { padding: 10px; font-size: 15px } main { padding: 4px 14px 18px } th, td { padding: 6px 4px } td { overflow-wrap: anywhere }
        }
        """;

    /// <summary>Creates a page from two texts: the key <c>page</c> + ".title", and + ".text".</summary>
    public static WebReply CreateFromTexts(Texts texts, string page, int status = 200) =>
        Create(texts, texts[page + ".title"], FormatParagraphs(texts[page + ".text"]), status);

    /// <summary>
    /// Formats a text as paragraphs, which are separated by empty lines. If a paragraph has several lines, the first
    /// one is its heading.
    /// </summary>
    public static FormattableString FormatParagraphs(string text) =>
        $"{text.Split("\n\n").Select(paragraph =>
            paragraph.Split('\n', 2) is [var heading, var rest]
                ? (FormattableString)$"<h2>{heading}</h2><p>{rest}</p>"
                : $"<p>{paragraph}</p>"
        )}";

    /// <param name="texts">The texts in the reader's language.</param>
    public static WebReply Create(Texts texts, string title, FormattableString body, int status = 200) =>
        new(
            status,
            "text/html; charset=utf-8",
            Encoding.UTF8.GetBytes(
                $"""
                <!DOCTYPE html>
                <html lang="{texts.Language}">
                <head>
                <meta charset="utf-8"><meta name="viewport" content="width=device-width"><meta name="referrer" content="same-origin">
                <title>{ToHtml(title)} · Korvo</title>
                <style>{Style}</style>
                </head>
                <body><nav>KORVO</nav><main><h1>{ToHtml(title)}</h1>
                {ToHtml(body)}
                </main></body>
                </html>
                """
            )
        );

    static string? ToHtml(object? part) =>
        part switch
        {
            FormattableString html => string.Format(
                CultureInfo.InvariantCulture,
                html.Format,
                [.. html.GetArguments().Select(ToHtml)]
            ),
            IEnumerable<FormattableString> many => string.Concat(many.Select(ToHtml)),
            _ => WebUtility.HtmlEncode(Convert.ToString(part, CultureInfo.InvariantCulture)),
        };
}
