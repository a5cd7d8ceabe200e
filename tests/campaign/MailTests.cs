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
    List<MailDto> Letters =>
        RunTurn(
            Ada,
            turn => Korvo.Protocol.Json.Copy(turn.Account.Letters.ConvertAll(letter => letter.Translate(turn.Texts)))
        );
    int Unread =>
        Ada.SendRequest<NotViewedMailsAmountCallback>(mail_check_not_viewed, new SimpleStringDto()).UnopenedMailsAmount;

    MailRewardTakeCallbackModel Take(params string[] ids) =>
        Ada.SendRequest<MailRewardTakeCallbackModel>(
            mail_reward_take,
            new MailRewardTakeRequestDto { MailIds = [.. ids] }
        );

    [Fact]
    public void What_lies_in_a_letter_is_had_once_and_keeps_it_until_then()
    {
        string welcome = Assert.Single(Letters).Metadata.Id;
        Assert.Equal("ok", Ada.SendRequest(mail_view, new MailViewRequestDto { MailId = welcome }).Error);
        Assert.Equal("ok", Ada.SendRequest(mail_delete_viewed, new LocalizedModel { Lang = "ru" }).Error);
        Assert.Single(Letters);
        Assert.Equal(1, Unread);

        Assert.Equal(
            750,
            GetAmount("soft") + Take(welcome, welcome, "other").Reward.Find(item => item.TemplateId == "soft").Count
        );
        Assert.Equal(0, Unread);
        Assert.Equal(750, GetAmount("soft"));
        Assert.Equal("error_letter_empty", Take(welcome).Error);
        Assert.Equal("ok", Ada.SendRequest(mail_delete_viewed, new LocalizedModel()).Error);
        Assert.Equal("error_letter_gone", Take(welcome).Error);
        Assert.Equal(
            "error_letter_gone",
            Ada.SendRequest(mail_view, new MailViewRequestDto { MailId = welcome }).Error
        );
    }

    [Fact]
    public void One_greets_a_player_who_was_away_and_none_runs_out_before_it_is_emptied()
    {
        Server.Step(TimeSpan.FromDays(3));
        Assert.Equal(["Mayor Adelbert"], Letters.Select(letter => letter.Title.Sender));
        Ada.Dispose();
        Server.Step();
        Server.Step(TimeSpan.FromDays(180));
        Ada.Token = null;
        Assert.Equal("ok", Ada.SignIn());
        Assert.Equal(["Mayor Adelbert", "Granny Thimble"], Letters.Select(letter => letter.Title.Sender));
        Assert.Equal(Server.Time.Now.ToUnixTimeSeconds(), Letters[1].Title.SendTime);
        string welcome = Letters[0].Metadata.Id;
        Assert.Equal("ok", Take(welcome).Error);
        Server.Step(TimeSpan.FromDays(8));
        Assert.Equal("error_letter_gone", Take(welcome).Error);
        Assert.Equal(1, Unread);
    }

    [Fact]
    public void A_full_box_gives_up_what_was_emptied_before_any_gift()
    {
        void Post(int count) =>
            RunTurn(
                Ada,
                turn =>
                {
                    for (int i = 0; i < count; i++)
                        turn.SendLetter("letter_missed");
                }
            );
        Post(99);
        string[] before = [.. Letters.Select(letter => letter.Metadata.Id)];
        Take(before[50]);
        Post(1);
        Assert.Equal(before.Where(id => id != before[50]), Letters.SkipLast(1).Select(letter => letter.Metadata.Id));
    }

    [Fact]
    public void The_feast_after_the_last_boss_does_not_wait_for_the_next_day()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Grant(ItemType.MISSION.Of("camp_3_8"));
                turn.Publish(new MissionWon("camp_3_8", ""));
            }
        );
        Assert.Contains(Letters[^1].Reward.Rewards, reward => reward.Id == "chest_gold");
    }

    [Fact]
    public void Other_rules_can_post_to_anybody()
    {
        RunTurn(Bob, turn => turn.ForPlayer(Ada.Player.ID).SendLetter("letter_missed", [ItemType.COIN.Of("hard", 7)]));
        Assert.Equal(7, Letters[^1].Reward.Rewards.Find(reward => reward.Id == "hard").Value);
    }
}

/// <summary>Sessions with the player's letters.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MailSessionTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    [Fact]
    public void They_are_read_emptied_and_thrown_away() =>
        PlaySession.Middle.Run(game =>
        {
            game.Tap("new letter")
                .Wait(Moment)
                .CheckScreen("Mail 1 new letter")
                .TapWithoutWaiting("Collect")
                .TapWithoutWaiting("Collect")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment);
            game.SendMessage("show_mail_screen_node")
                .Wait(Moment)
                .CheckScreen("Mail 2 letters")
                .Tap("Collect all")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment)
                .ExpectVisible("Taken");
            Assert.False(game.Get<MailStorage>().IsAnyReward);
            game.CheckScreen("Mail 3 emptied")
                .Tap("Delete read letters")
                .Wait(Moment)
                .ExpectVisible("mail.empty".Translate())
                .CheckScreen("Mail 4 none");
        });

    [Fact]
    public void A_second_letter_is_emptied_while_the_first_is_on_its_way() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn => turn.SendLetter("letter_missed", [ItemType.COIN.Of("wood", 1)]))
                .RunTurn(turn => turn.SendLetter("letter_missed", [ItemType.COIN.Of("ore", 1)]));
            var letters = game.Get<MailStorage>().Mails.FindAll(letter => letter.ShowTakeRewardButton);
            Assert.True(letters.Count >= 2);
            foreach (var letter in letters)
                game.Get<MailController>().TakeReward(letter.Id, null);
            game.Wait(Moment);
            Assert.False(game.Get<MailStorage>().IsAnyReward);
        });

    /// <summary>The contents of a chest are visible only when it is opened.</summary>
    [Fact]
    public void A_chest_comes_out_of_its_letter_closed() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
            {
                turn.Account.Letters.Clear();
                turn.SendLetter("letter_missed", [ItemType.LOOTBOX.Of("chest_gold", 2)]);
            });
            game.SendMessage("show_mail_screen_node")
                .Wait(Moment)
                .Tap("Collect")
                .Wait(Moment)
                .ExpectVisible("Golden Chest")
                .CheckScreen("Mail with a chest");
            Assert.DoesNotContain("Work Song", Screen.Texts);
            game.Tap("Collect").Wait(Moment).ExpectVisible("Golden Chest").Tap("Collect").Wait(Moment).Tap("Collect");
        });

    [Fact]
    public void The_open_list_follows_what_comes_and_goes() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.SendMessage("show_mail_screen_node").Wait(Moment);
            game.RunTurn(turn => Clear(turn)).ExpectVisible("mail.empty".Translate());
            game.RunTurn(turn => turn.SendLetter("letter_missed"))
                .ExpectVisible("Granny Thimble")
                .Tap("Collect")
                .Tap("Collect")
                .ExpectVisible("Taken");
            game.RunTurn(turn => Clear(turn).SendLetter("letter_aid")).ExpectVisible("From your old clan");

            static Turn Clear(Turn turn)
            {
                turn.Account.Letters.Clear();
                turn.Refresh(mail_list);
                return turn;
            }
        });
}
