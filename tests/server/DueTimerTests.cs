namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Timers that are due. In these tests, they add a note to the player's name.</summary>
public sealed class DueTimerTests : ServerFixture
{
    static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    [TimerHandler("test_note")]
    static void Note(Turn turn, string what)
    {
        turn.Account.Info.Name += $" {what}";
        turn.Refresh(player);
        turn.Require(what != "refused");
        if (what == "broken" && turn.Account.Info.Trophies == 0)
            throw new InvalidOperationException("Broken.");
        if (what == "restless")
            turn.Schedule(turn.Now, Note, what);
    }

    [TimerHandler("test_day")]
    static void NewDay(Turn turn)
    {
        turn.Schedule(turn.Now.AddDays(1), NewDay);
        Note(turn, turn.Now.Day == 5 ? "refused" : $"{turn.Now.Day}");
    }

    [Request(quests_get)]
    static SimpleStringModel Read(Turn turn, SimpleStringDto request) => new() { Body = turn.Account.Info.Name };

    string Diary => RunTurn(Ada, turn => turn.Account.Info.Name);

    [Fact]
    public void A_timer_is_a_turn_of_its_own_that_is_told_and_kept()
    {
        RunTurn(Ada, turn => turn.Schedule(turn.Now + Hour, Note, "done"));
        Server.Step(Hour - TimeSpan.FromSeconds(1));
        Assert.Empty(Ada.TakeEventNames());
        Server.Step(TimeSpan.FromSeconds(1));
        Assert.Equal("error_no_such_look", SendRequest(Bob, profile_change_avatar));
        Assert.Equal("Guest done", SimpleBytesModel.Unpack<PlayerDTO>(Ada.WaitForPush(player)).AccountInfo.Name);
        RestartServer(Hour);
        Assert.Equal("Guest done", Diary);
    }

    [Fact]
    public void A_week_without_the_server_is_made_up_for_in_order_before_the_player_sees_anything()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Schedule(turn.Now.AddDays(2.5), Note, "craft");
                turn.Schedule(turn.Now.AddDays(1), NewDay);
            }
        );
        RestartServer(TimeSpan.FromDays(7));
        Assert.Equal("Guest 2 3 craft 4 6 7 8", SignIn("ada").Player.AccountInfo.Name);
    }

    [Fact]
    public void A_request_that_comes_before_the_next_step_finds_all_done_that_is_due()
    {
        RunTurn(Ada, turn => turn.Schedule(turn.Now + Hour, Note, "done"));
        Server.Time.Advance(Hour);
        Assert.Equal("Guest done", Ada.SendRequest(quests_get, new SimpleStringDto()).Body);
    }

    [Fact]
    public void A_timer_can_be_moved_and_called_off_and_is_undone_with_its_turn()
    {
        RunTurn(
            Ada,
            turn =>
            {
                foreach (string what in new[] { "moved", "kept", "cancelled" })
                    turn.Schedule(turn.Now + Hour, Note, what);
                turn.Schedule(turn.Now + 2 * Hour, Note, "moved");
                turn.CancelTimer(Note, "cancelled");
            }
        );
        GetTurnError(
            Ada,
            turn =>
            {
                turn.Schedule(turn.Now, Note, "undone");
                turn.CancelTimer(Note, "kept");
                turn.Require(false);
            }
        );
        Assert.Equal("ArgumentException", GetTurnError(Ada, turn => turn.Schedule(turn.Now, _ => { })));
        Server.Step(3 * Hour);
        Assert.Equal("Guest kept moved", Diary);
    }

    [Fact]
    public void A_timer_that_fails_is_logged_and_tried_again_and_stops_no_other()
    {
        RunTurn(
            Ada,
            turn =>
                Array.ForEach(
                    ["broken", "refused", "restless", "sound"],
                    what => turn.Schedule(turn.Now + Hour, Note, what)
                )
        );
        Server.Step(Hour);
        Assert.Equal("Guest sound", Diary);
        Assert.Equal(2, Server.Log.Count(line => line.StartsWith("The timer test_note failed")));

        RunTurn(Ada, turn => turn.Account.Info.Trophies++);
        Server.Step(Hour);
        Assert.Equal("Guest sound broken", Diary);
    }
}
