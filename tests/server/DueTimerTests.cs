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

    /// <summary>
    /// Adds a note to the player's name. "refused" is always refused, "broken" throws as long as the player has no
    /// trophy, and "restless" asks to run again at once.
    /// </summary>
    [TimerHandler("test_note")]
    static void AppendToName(Turn turn, string what)
    {
        turn.Account.Info.Name += $" {what}";
        turn.Refresh(player);
        turn.Require(what != "refused");
        if (what == "broken" && turn.Account.Info.Trophies == 0)
            throw new InvalidOperationException("Broken.");
        if (what == "restless")
            turn.Schedule(turn.Now, AppendToName, what);
    }

    /// <summary>Adds the day of the month to the player's name every day, but is refused on the fifth.</summary>
    [TimerHandler("test_day")]
    static void AppendDayToName(Turn turn)
    {
        turn.Schedule(turn.Now.AddDays(1), AppendDayToName);
        AppendToName(turn, turn.Now.Day == 5 ? "refused" : $"{turn.Now.Day}");
    }

    /// <summary>Replaces the game's own handler. It returns the player's name.</summary>
    [Request(quests_get)]
    static SimpleStringModel Read(Turn turn, SimpleStringDto request) => new() { Body = turn.Account.Info.Name };

    string PlayerName => RunTurn(Ada, turn => turn.Account.Info.Name);

    [Fact]
    public void A_server_without_content_runs_its_timers_without_errors()
    {
        Server.Step(Hour);
        Assert.DoesNotContain(Server.Log, line => line.StartsWith("The timer"));
    }

    [Fact]
    public void A_change_by_a_timer_is_pushed_when_it_is_due_and_saved()
    {
        RunTurn(Ada, turn => turn.Schedule(turn.Now + Hour, AppendToName, "done"));

        Server.Step(Hour - TimeSpan.FromSeconds(1));
        Assert.Empty(Ada.TakeEventNames());

        Server.Step(TimeSpan.FromSeconds(1));
        Assert.Equal("Guest done", SimpleBytesModel.Unpack<PlayerDTO>(Ada.WaitForPush(player)).AccountInfo.Name);

        RestartServer(Hour);
        Assert.Equal("Guest done", PlayerName);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_refused_request_does_not_undo_the_timer_that_ran_before_it(bool hasRunInTime)
    {
        RunTurn(Ada, turn => turn.Schedule(turn.Now + Hour, AppendToName, "done"));
        if (hasRunInTime)
            Server.Step(Hour);
        else
            Server.Time.Advance(Hour); // It will run right before the next request, even if that is another player's.

        Assert.Equal("error_no_such_look", SendRequest(Bob, profile_change_avatar));

        Assert.Equal("Guest done", SimpleBytesModel.Unpack<PlayerDTO>(Ada.WaitForPush(player)).AccountInfo.Name);
        RestartServer();
        Assert.Equal("Guest done", PlayerName);
    }

    [Fact]
    public void Timers_missed_while_the_server_was_off_run_in_order_before_sign_in()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Schedule(turn.Now.AddDays(2.5), AppendToName, "craft");
                turn.Schedule(turn.Now.AddDays(1), AppendDayToName); // It schedules itself again for each next day.
            }
        );
        RestartServer(TimeSpan.FromDays(7));

        // It was the first of the month, and is the eighth now. The timer is refused on the fifth, but goes on.
        Assert.Equal("Guest 2 3 craft 4 6 7 8", SignIn("ada").Player.AccountInfo.Name);
    }

    [Fact]
    public void Due_timers_run_before_the_next_request()
    {
        RunTurn(Ada, turn => turn.Schedule(turn.Now + Hour, AppendToName, "done"));
        Server.Time.Advance(Hour);

        // The handler of this class replies with the player's name.
        string nameInReply = Ada.SendRequest(quests_get, new SimpleStringDto()).Body;
        Assert.Equal("Guest done", nameInReply);
    }

    [Fact]
    public void Timers_can_be_rescheduled_and_cancelled_and_are_rolled_back_with_their_turn()
    {
        RunTurn(
            Ada,
            turn =>
            {
                foreach (string what in new[] { "moved", "kept", "cancelled" })
                    turn.Schedule(turn.Now + Hour, AppendToName, what);
                turn.Schedule(turn.Now + 2 * Hour, AppendToName, "moved");
                turn.CancelTimer(AppendToName, "cancelled");
            }
        );

        // This turn fails, so its changes have no effect.
        GetTurnError(
            Ada,
            turn =>
            {
                turn.Schedule(turn.Now, AppendToName, "undone");
                turn.CancelTimer(AppendToName, "kept");
                turn.Require(false);
            }
        );

        // A timer is stored by the name of its handler, which a lambda does not have.
        Assert.Equal("ArgumentException", GetTurnError(Ada, turn => turn.Schedule(turn.Now, _ => { })));

        Server.Step(3 * Hour);
        Assert.Equal("Guest kept moved", PlayerName);
    }

    [Fact]
    public void Failed_timers_are_logged_and_retried_without_stopping_others()
    {
        RunTurn(
            Ada,
            turn =>
            {
                var due = turn.Now + Hour;
                turn.Schedule(due, AppendToName, "broken"); // throws an exception until the player has a trophy
                turn.Schedule(due, AppendToName, "refused"); // is refused, which is no error
                turn.Schedule(due, AppendToName, "restless"); // asks to run again at once, which is an error
                turn.Schedule(due, AppendToName, "sound");
            }
        );

        Server.Step(Hour);
        Assert.Equal("Guest sound", PlayerName);
        Assert.Equal(2, Server.Log.Count(line => line.StartsWith("The timer test_note failed")));

        // Now "broken" succeeds when it is tried again.
        RunTurn(Ada, turn => turn.Account.Info.Trophies++);
        Server.Step(Hour);
        Assert.Equal("Guest sound broken", PlayerName);
    }
}
