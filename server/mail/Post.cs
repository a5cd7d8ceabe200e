namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>
/// Sends letters to players, who may be away: <c>turn.With(id).PostLetter("letter_season", rewards, league)</c>.
/// </summary>
public static class Post
{
    const int MostLetters = 100;
    static readonly TimeSpan Absence = TimeSpan.FromDays(2);

    /// <param name="id">A row of content/tables/player/letters.txt.</param>
    /// <param name="rewards">What lies in it, besides what the table says.</param>
    /// <param name="words">What takes the places of {0}, {1} … in its text.</param>
    public static void PostLetter(
        this Turn turn,
        string id,
        IEnumerable<ShortItemDto> rewards = null,
        params ReadOnlySpan<string> words
    )
    {
        var letter =
            turn.Content.Rules.Letters.Find(letter => letter.Id == id)
            ?? throw new ArgumentException($"The tables have no letter {id}.");
        var letters = turn.Account.Letters;
        letters.Add(
            new()
            {
                Title = new()
                {
                    Title = letter.Title,
                    Sender = letter.Sender,
                    Image = letter.Image,
                    SendTime = turn.UnixNow,
                },
                Metadata = new()
                {
                    Id = turn.Account.NewUid(),
                    AccountId = Account.NameOf(turn.Account.Id),
                    Category = letter.Category,
                    Icon = letter.Icon,
                    ExpirationTime = turn.UnixNow + letter.SecondsToStay,
                },
                Reward = new() { Rewards = [.. letter.Gives, .. rewards ?? []] },
                Content = [.. Blocks(letter)],
                Words = [.. words],
            }
        );
        // When there are too many letters, those that were emptied go first, and then the oldest.
        if (letters.Count > MostLetters)
            letters.Remove(letters.Find(old => !old.HasReward) ?? letters[0]);
        turn.Refresh(RemoteEventName.mail_list);
    }

    static IEnumerable<BaseMailBlockDto> Blocks(LetterTemplate letter)
    {
        yield return new TextMailBlockDto { text = letter.Text };
        if (letter.Page != null)
            yield return new HyperlinkMailBlockDto { link = letter.Page, alias = letter.PageName };
    }

    // ---- letters that come by themselves ----

    [Hears]
    static void Greet(Turn turn, Arrived arrived)
    {
        PostNews(turn);
        ExpectBack(turn);
    }

    [Hears]
    static void SayGoodbye(Turn turn, Departed departed) => ExpectBack(turn);

    static void ExpectBack(Turn turn) => turn.At(turn.Now + Absence, MissPlayer);

    [Hears]
    static void Congratulate(Turn turn, HouseRaised raised) => PostNews(turn);

    [Hears]
    static void Congratulate(Turn turn, MissionWon won) => PostNews(turn);

    static void PostNews(Turn turn)
    {
        foreach (var letter in turn.Content.Rules.Letters)
        {
            if (
                letter.Requirements == null
                || turn.Account.LettersSent.Contains(letter.Id)
                || !turn.Account.MeetsAll(letter.Requirements)
            )
                continue;
            turn.Account.LettersSent.Add(letter.Id);
            turn.PostLetter(letter.Id);
        }
    }

    [Due("missed_player")]
    static void MissPlayer(Turn turn)
    {
        if (turn.Server.Sessions.IsPlaying(turn.Player))
            ExpectBack(turn);
        else if (turn.Content.Rules.Letters.Exists(letter => letter.Id == "letter_missed"))
            turn.PostLetter("letter_missed");
    }
}
