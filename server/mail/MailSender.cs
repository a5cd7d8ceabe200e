/*
 * Builds letters from table templates and adds them to a player's stored list, then refreshes the
 * client's mail list. Other code can call SendLetter directly; the event handlers here call it for
 * two automatic kinds. Letters with requirements are checked at sign-in, after a house upgrade and
 * after a won mission, and LettersSent stops repeats. A timer marks a long absence in the account,
 * and the next sign-in turns that mark into a letter.
 */
namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>
/// Sends letters to players, also while they are offline:
/// <c>turn.ForPlayer(id).SendLetter("letter_season", rewards, league)</c>.
/// </summary>
public static class MailSender
{
    /// <summary>Beyond this number of letters, each new one replaces a letter without a reward.</summary>
    const int MaxEmptyLetters = 100;
    const int MaxLetters = 1000;
    const string AbsenceLetter = "letter_missed";
    static readonly TimeSpan LongAbsence = TimeSpan.FromDays(2);

    /// <param name="id">The id of a row in content/tables/player/letters.txt.</param>
    /// <param name="rewards">Rewards in addition to those in the table.</param>
    /// <param name="arguments">See <see cref="Letter.Words"/>.</param>
    public static void SendLetter(
        this Turn turn,
        string id,
        IEnumerable<ShortItemDto>? rewards = null,
        params ReadOnlySpan<object> arguments
    )
    {
        var template =
            turn.Content.Tables.Letters.Find(template => template.Id == id)
            ?? throw new ArgumentException($"The tables have no letter {id}.");

        var letters = turn.Account.Letters;
        // Title and text stay table keys, which Letter.Translate resolves when the list is read.
        // The expiry set here can move later: GetValidLetters extends it while a reward is
        // uncollected.
        letters.Add(
            new()
            {
                Title = new()
                {
                    Title = template.Title,
                    Sender = template.Sender,
                    Image = template.Image,
                    SendTime = turn.UnixNow,
                },
                Metadata = new()
                {
                    Id = turn.Account.CreateUid(),
                    AccountId = Account.FormatAccountId(turn.Account.Id),
                    Category = template.Category,
                    Icon = template.Icon,
                    ExpirationTime = turn.UnixNow + template.SecondsToStay,
                },
                Reward = new() { Rewards = [.. template.Gives, .. rewards ?? []] },
                Content = [.. CreateContent(template)],
                Words = [.. arguments],
            }
        );

        if (letters.Count > MaxEmptyLetters)
        {
            // New letters are appended, so the first match is the oldest. A letter whose reward
            // has been collected counts as empty too.
            var oldestEmptyLetter = letters.Find(letter => !letter.HasReward);
            if (oldestEmptyLetter != null)
                letters.Remove(oldestEmptyLetter);
        }
        // Reached with 1001 letters when none was empty, so the oldest is dropped together with
        // its uncollected reward.
        if (letters.Count > MaxLetters)
            letters.RemoveAt(0);

        turn.Refresh(RemoteEventName.mail_list);
    }

    static IEnumerable<BaseMailBlockDto> CreateContent(LetterTemplate template)
    {
        yield return new TextMailBlockDto { text = template.Text };
        if (template.Page != null)
            yield return new HyperlinkMailBlockDto { link = template.Page, alias = template.PageName };
    }

    // ---- automatic letters ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        SendUnlockedLetters(turn);
        // SendLetter throws for an unknown id, so the table is checked first.
        if (turn.Account.Absence.IsLong && turn.Content.Tables.Letters.Exists(letter => letter.Id == AbsenceLetter))
            turn.SendLetter(AbsenceLetter);
        // Cleared even if no letter was sent, so one absence is not reported at a later sign-in.
        turn.Account.Absence.IsLong = false;
        ScheduleAbsenceCheck(turn);
    }

    [EventHandler]
    static void OnPlayerDisconnected(Turn turn, PlayerDisconnected disconnected) => ScheduleAbsenceCheck(turn);

    static void ScheduleAbsenceCheck(Turn turn) => turn.Schedule(turn.Now + LongAbsence, CheckAbsence);

    [EventHandler]
    static void OnHouseUpgraded(Turn turn, HouseUpgraded upgraded) => SendUnlockedLetters(turn);

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won) => SendUnlockedLetters(turn);

    static void SendUnlockedLetters(Turn turn)
    {
        foreach (var letter in turn.Content.Tables.Letters)
        {
            bool isSentByOtherRule = letter.Requirements == null;
            bool wasSent = turn.Account.LettersSent.Contains(letter.Id);
            if (isSentByOtherRule || wasSent || !turn.Account.MeetsAll(letter.Requirements))
                continue;

            // The id stays here after the letter is deleted, so later events do not send it again.
            turn.Account.LettersSent.Add(letter.Id);
            turn.SendLetter(letter.Id);
        }
    }

    /// <summary>
    /// Runs two days after it was scheduled. A player who is still connected is checked again
    /// later; for an absent one only the mark is set, and his next sign-in schedules a new check.
    /// </summary>
    [TimerHandler("missed_player")]
    static void CheckAbsence(Turn turn)
    {
        if (turn.Server.Sessions.IsConnected(turn.Player))
            ScheduleAbsenceCheck(turn);
        else
            turn.Account.Absence.IsLong = true; // he gets a letter when he returns
    }
}
