namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>
/// A letter as it is kept: with the keys of its texts, so that its player reads it in whatever language he plays by
/// then.
/// </summary>
public sealed class Letter : MailDto
{
    /// <summary>What takes the places of {0}, {1} … in its text: names, and amounts as numbers.</summary>
    public List<object> Words = [];

    public MailDto In(Texts texts) =>
        new()
        {
            Title = new()
            {
                Title = texts[Title.Title],
                Sender = texts[Title.Sender],
                Image = Title.Image,
                SendTime = Title.SendTime,
            },
            Metadata = Metadata,
            Reward = Reward,
            Content = Content.ConvertAll<BaseMailBlockDto>(block =>
                block switch
                {
                    TextMailBlockDto part => new TextMailBlockDto { text = Fill(texts, part.text) },
                    HyperlinkMailBlockDto page => new HyperlinkMailBlockDto
                    {
                        link = page.link,
                        alias = texts[page.alias],
                    },
                    _ => block,
                }
            ),
        };

    /// <summary>A text without places may hold other braces, which are the client's.</summary>
    string Fill(Texts texts, string key) => Words.Count == 0 ? texts[key] : texts.Fill(key, [.. Words]);
}
