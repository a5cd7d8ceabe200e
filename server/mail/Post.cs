/*
 * Builds letters from the rows of the letter tables, stores them in the player's account and
 * decides when some of them go out by themselves. PostLetter does the storing and trimming; the
 * event handlers reach it through PostNews, or directly for the letter about a long absence.
 * LettersSent keeps news from being posted twice, and Absence.IsLong carries the verdict of the
 * timer to the player's next arrival.
 */
namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>
/// Sends letters to players, also while they are offline:
/// <c>turn.ForPlayer(id).SendLetter("letter_season", rewards, league)</c>.
/// </summary>
public static class Post
{
    /// <summary>Beyond this number of letters, each new one replaces a letter without a reward.</summary>
    const int ManyLetters = 100;
    /// <summary>
    /// Above this number, the letter at the front goes even if it holds a reward. New letters are
    /// appended, so that is the oldest one.
    /// </summary>
    const int MostLetters = 1000;
    const string Missed = "letter_missed";
    static readonly TimeSpan LongAbsence = TimeSpan.FromDays(2);

    /// <param name="id">The id of a row in content/tables/player/letters.txt.</param>
    /// <param name="rewards">Rewards in addition to those in the table.</param>
    /// <param name="arguments">See <see cref="Letter.Words"/>.</param>
    public static void PostLetter(
        this Turn turn,
        string id,
        IEnumerable<ShortItemDto>? rewards = null,
        params ReadOnlySpan<object> words
    )
    {
        // An unknown id throws here, before the account has changed.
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
        // Find returns the first match, so the oldest letter without a reward goes. If 101 letters
        // all have one, none is removed and the list grows on towards MostLetters.
        if (letters.Count > ManyLetters && letters.Find(old => !old.HasReward) is { } emptied)
            letters.Remove(emptied);
        if (letters.Count > MostLetters)
            letters.RemoveAt(0);
        turn.Refresh(RemoteEventName.mail_list);
    }

    static IEnumerable<BaseMailBlockDto> Blocks(LetterTemplate letter)
    {
        yield return new TextMailBlockDto { text = letter.Text };
        if (letter.Page != null)
            yield return new HyperlinkMailBlockDto { link = letter.Page, alias = letter.PageName };
    }

    // ---- automatic letters ----

    [EventHandler]
    static void Greet(Turn turn, PlayerArrived arrived)
    {
        PostNews(turn);
        // PostLetter throws for an id that the tables lack, hence the check. The flag is cleared
        // either way.
        if (turn.Account.Absence.IsLong && turn.Content.Rules.Letters.Exists(letter => letter.Id == Missed))
            turn.PostLetter(Missed);
        turn.Account.Absence.IsLong = false;
        ExpectBack(turn);
    }

    [EventHandler]
    static void SayGoodbye(Turn turn, PlayerLeft departed) => ExpectBack(turn);

    static void ExpectBack(Turn turn) => turn.Schedule(turn.Now + LongAbsence, MissPlayer);

    [EventHandler]
    static void Congratulate(Turn turn, HouseUpgraded upgraded) => PostNews(turn);

    [EventHandler]
    static void Congratulate(Turn turn, MissionWon won) => PostNews(turn);

    static void PostNews(Turn turn)
    {
        foreach (var letter in turn.Content.Rules.Letters)
        {
            // A letter whose Requirements are null is not news: it goes out only when code posts
            // it by its id.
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

    [TimerHandler("missed_player")]
    static void MissPlayer(Turn turn)
    {
        // Someone still playing when the timer fires is not absent, so the wait starts again.
        // Otherwise only the flag is set, and Greet posts the letter on the next arrival.
        if (turn.Server.Sessions.IsPlaying(turn.Player))
            ExpectBack(turn);
        else
            turn.Account.Absence.IsLong = true;
    }
}
