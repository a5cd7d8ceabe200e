namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>A stored letter. It contains the keys of its texts, so that the player reads it in his language.</summary>
public sealed class Letter : MailDto
{
    /// <summary>The values for the placeholders {0}, {1} … of the text: names, and amounts as numbers.</summary>
    public List<object> Words = [];

    public MailDto Translate(Texts texts) =>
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
                    TextMailBlockDto part => new TextMailBlockDto { text = FormatText(texts, part.text) },
                    HyperlinkMailBlockDto page => new HyperlinkMailBlockDto
                    {
                        link = page.link,
                        alias = texts[page.alias],
                    },
                    _ => block,
                }
            ),
        };

    /// <summary>Without <see cref="Words"/>, the text stays as it is: its braces are meant for the client.</summary>
    string FormatText(Texts texts, string key) => Words.Count == 0 ? texts[key] : texts.Format(key, [.. Words]);
}
