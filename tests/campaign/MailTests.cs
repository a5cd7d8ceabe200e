/*
 * Checks letters from both ends. MailRuleTests sends requests to the server as the player Ada and
 * moves the server's clock, while MailSessionTests taps through the mail screen of a client. In
 * both, RunTurn changes an account directly to set up letters that play would bring only later.
 * The rules are then read back through fresh requests, the sessions through the screen and
 * MailStorage.
 */
namespace Korvo.Tests.Campaign;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for letters.</summary>
public sealed class MailRuleTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// Each read runs a new turn and translates the letters as they are then. An id needed after a
    /// deletion must therefore be kept beforehand.
    /// </summary>
    List<MailDto> Letters =>
        RunTurn(
            Ada,
            turn => Korvo.Protocol.Json.Copy(turn.Account.Letters.ConvertAll(letter => letter.Translate(turn.Texts)))
        );
    int Unread =>
        Ada.SendRequest<NotViewedMailsAmountCallback>(mail_check_not_viewed, new SimpleStringDto()).UnopenedMailsAmount;

    /// <param name="language">The client always sends "ru", but the server does not need it.</param>
    string DeleteReadLetters(string language) =>
        Ada.SendRequest(mail_delete_viewed, new LocalizedModel { Lang = language }).Error;

    /// <summary>
    /// The ids go out exactly as given, repeated and unknown ones included, since the server has to
    /// cope with them.
    /// </summary>
    MailRewardTakeCallbackModel CollectRewards(params string[] ids) =>
        Ada.SendRequest<MailRewardTakeCallbackModel>(
            mail_reward_take,
            new MailRewardTakeRequestDto { MailIds = [.. ids] }
        );

    [Fact]
    public void Letter_rewards_can_be_taken_once_and_prevent_deletion_until_then()
    {
        // A new player owns exactly one letter, and its reward is still unclaimed.
        string welcome = Assert.Single(Letters).Metadata.Id;

        // A letter with a reward stays unread even after the player has opened it.
        Assert.Equal("ok", Ada.SendRequest(mail_view, new MailViewRequestDto { MailId = welcome }).Error);
        Assert.Equal(1, Unread);
        Assert.Equal("ok", DeleteReadLetters("ru"));
        Assert.Single(Letters);
        Assert.Equal(1, Unread);

        const int coinsInLetter = 250;
        long coins = GetAmount("soft");
        const string unknownLetter = "other";
        // One request names the welcome letter twice and a letter that doesn't exist. The reward
        // is 250 coins, not 500, and the unknown id doesn't spoil the rest.
        var rewards = CollectRewards(welcome, welcome, unknownLetter).Reward; // Still pays only once.
        Assert.Equal(coinsInLetter, rewards.Find(item => item.TemplateId == "soft").Count);
        Assert.Equal(coins + coinsInLetter, GetAmount("soft"));
        Assert.Equal(0, Unread);
        Assert.Equal("error_letter_empty", CollectRewards(welcome).Error);

        // Now that the letter is empty, the same request that spared it before deletes it. The
        // error changes with it, from "error_letter_empty" for a letter without a reward to
        // "error_letter_gone" for one that no longer exists.
        Assert.Equal("ok", DeleteReadLetters(language: null));
        Assert.Equal("error_letter_gone", CollectRewards(welcome).Error);
        Assert.Equal(
            "error_letter_gone",
            Ada.SendRequest(mail_view, new MailViewRequestDto { MailId = welcome }).Error
        );
    }

    [Fact]
    public void Returning_players_get_a_letter_and_unclaimed_letters_never_expire()
    {
        // The letter with which each player starts. While she plays, no other letter comes.
        Server.Step(TimeSpan.FromDays(3));
        Assert.Equal(["Mayor Adelbert"], Letters.Select(letter => letter.Title.Sender));

        // The order counts: the server needs a step to see her leave before the long absence
        // begins.
        Ada.Dispose();
        Server.Step(); // The server notices that she has left.
        Server.Step(TimeSpan.FromDays(180));
        Ada.Token = null; // The old one has expired.
        Assert.Equal("ok", Ada.SignIn());
        Assert.Equal(["Mayor Adelbert", "Granny Thimble"], Letters.Select(letter => letter.Title.Sender));
        // The second letter bears the time of the sign-in, so it is written on her return and not
        // at some point during the 180 days.
        Assert.Equal(Server.Time.Now.ToUnixTimeSeconds(), Letters[1].Title.SendTime);

        // Once its reward is claimed, the old letter expires after a week.
        string welcome = Letters[0].Metadata.Id;
        Assert.Equal("ok", CollectRewards(welcome).Error);
        // Eight days are one more than the week an emptied letter is kept. The other letter, still
        // unclaimed, outlives the same step and remains the one unread.
        Server.Step(TimeSpan.FromDays(8));
        Assert.Equal("error_letter_gone", CollectRewards(welcome).Error);
        Assert.Equal(1, Unread);
    }

    [Fact]
    public void A_full_mailbox_removes_emptied_letters_first()
    {
        // Sends all the letters within one turn.
        void SendLetters(int count) =>
            RunTurn(
                Ada,
                turn =>
                {
                    for (int i = 0; i < count; i++)
                        turn.SendLetter("letter_missed");
                }
            );

        // With the first letter of every player, the mailbox has reached its limit of 100.
        SendLetters(99);
        string[] oldLetters = [.. Letters.Select(letter => letter.Metadata.Id)];
        // Taken from the middle, so that removing it can't be confused with simply dropping the
        // oldest or the newest letter.
        string emptied = oldLetters[50];
        CollectRewards(emptied);
        // The 101st letter needs room. The emptied one goes, and the other 99 keep their order in
        // front of the new one, which SkipLast leaves out of the comparison.
        SendLetters(1);
        Assert.Equal(oldLetters.Where(id => id != emptied), Letters.SkipLast(1).Select(letter => letter.Metadata.Id));
    }

    [Fact]
    public void The_reward_for_the_last_boss_arrives_at_once()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Grant(ItemType.MISSION.Of("camp_3_8")); // Marks the mission as won.
                // The grant alone only records the victory. The letter is expected from this
                // event, and no time passes before it is looked for.
                turn.Publish(new MissionWon("camp_3_8", MissionType: ""));
            }
        );
        Assert.Contains(Letters[^1].Reward.Rewards, reward => reward.Id == "chest_gold");
    }

    [Fact]
    public void Letters_can_be_sent_to_any_player()
    {
        // The turn belongs to Bob, and ForPlayer directs the letter to Ada. New letters are added
        // at the end, hence Letters[^1].
        RunTurn(Bob, turn => turn.ForPlayer(Ada.Player.ID).SendLetter("letter_missed", [ItemType.COIN.Of("hard", 7)]));
        Assert.Equal(7, Letters[^1].Reward.Rewards.Find(reward => reward.Id == "hard").Value);
    }
}

/// <summary>Sessions with the player's letters.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MailSessionTests
{
    /// <summary>
    /// Long enough for the client to get an answer from the server and show it.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    [Fact]
    public void Letters_can_be_read_emptied_and_deleted() =>
        PlaySession.Middle.Run(game =>
        {
            // The two quick taps on Collect press the button again before the first answer can be
            // awaited. The session must carry on as after a single tap.
            game.Tap("new letter")
                .Wait(Moment)
                .CheckScreen("Mail 1 new letter")
                .TapWithoutWaiting("Collect")
                .TapWithoutWaiting("Collect")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment);
            game.SendUiMessage("show_mail_screen_node")
                .Wait(Moment)
                .CheckScreen("Mail 2 letters")
                .Tap("Collect all")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment)
                .ExpectVisible("Collected");
            // Checked before the deletion, which would remove the letters and hide a reward left
            // behind.
            Assert.False(game.GetService<MailStorage>().IsAnyReward);
            game.CheckScreen("Mail 3 emptied")
                .Tap("Delete read letters")
                .Wait(Moment)
                .ExpectVisible("mail.empty".Translate())
                .CheckScreen("Mail 4 none");
        });

    [Fact]
    public void Several_letters_can_be_emptied_at_the_same_time() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn => turn.SendLetter("letter_missed", [ItemType.COIN.Of("wood", 1)]))
                .RunTurn(turn => turn.SendLetter("letter_missed", [ItemType.COIN.Of("ore", 1)]));
            // FindAll makes a list of its own, so the loop doesn't depend on what happens to Mails
            // while rewards are taken.
            var letters = game.GetService<MailStorage>().Mails.FindAll(letter => letter.ShowTakeRewardButton);
            Assert.True(letters.Count >= 2);
            // The requests go out one after another without a wait between them, so several are
            // under way at once. Only afterwards is there time for the answers.
            foreach (var letter in letters)
                game.GetService<MailController>().TakeReward(letter.Id, null);
            game.Wait(Moment);
            Assert.False(game.GetService<MailStorage>().IsAnyReward);
        });

    /// <summary>The contents of a chest are visible only when it is opened.</summary>
    [Fact]
    public void A_chest_from_a_letter_arrives_unopened() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
            {
                // Without the other letters, the first Collect on the screen can only belong to
                // the chest.
                turn.Account.Letters.Clear();
                turn.SendLetter("letter_missed", [ItemType.LOOTBOX.Of("chest_gold", 2)]);
            });
            game.SendUiMessage("show_mail_screen_node")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment)
                .ExpectVisible("Golden Chest")
                .CheckScreen("Mail with a chest");
            // "Work Song" would give away what is inside, so it must not be on the screen while
            // the chest is closed.
            Assert.DoesNotContain("Work Song", Screen.Texts);
            game.Tap("Collect").Wait(Moment).ExpectVisible("Golden Chest").Tap("Collect").Wait(Moment).Tap("Collect");
        });

    [Fact]
    public void The_open_mail_list_updates_when_letters_arrive_or_disappear() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.SendUiMessage("show_mail_screen_node").Wait(Moment);
            // The list stays open from here on, and each turn has to change it without the screen
            // being opened again.
            game.RunTurn(turn => Clear(turn)).ExpectVisible("mail.empty".Translate());
            game.RunTurn(turn => turn.SendLetter("letter_missed"))
                .ExpectVisible("Granny Thimble")
                .Tap("Collect")
                .Tap("Collect")
                .ExpectVisible("Collected");
            game.RunTurn(turn => Clear(turn).SendLetter("letter_aid")).ExpectVisible("From your old clan");

            // Letters removed straight from the account are not announced to the client, so the
            // refresh of mail_list has to follow. SendLetter is used above without one. Returning
            // the turn lets a new letter follow in the same turn.
            static Turn Clear(Turn turn)
            {
                turn.Account.Letters.Clear();
                turn.Refresh(mail_list);
                return turn;
            }
        });
}
