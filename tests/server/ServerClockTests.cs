/*
 * Shifts the clock of an in-process server by days, years and decades, and checks what players
 * keep afterwards. Two tests go a year ahead and come back, looking at premium time, modifiers, a
 * craft and the effect of another player's damaged data. The third starts thirty years behind and
 * limits how far the game time may drift. A shift goes either through RestartServer, which reopens
 * the same database, or through Server.Step on the running server, and turns then read the result.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>The machine's clock is a year ahead for a while, and then correct again.</summary>
public sealed class ServerClockTests() : ServerFixture(BuiltContent.Game)
{
    static readonly TimeSpan Day = TimeSpan.FromDays(1);
    static readonly TimeSpan Year = 365 * Day;

    [Theory, InlineData(false), InlineData(true)]
    public void Purchases_and_crafts_survive_a_clock_that_was_a_year_ahead(bool isOffMeanwhile)
    {
        LoadSavedGame("late");
        Turn(turn =>
        {
            // Premium is cleared first, so the 30 days granted below are all that the later range
            // check can measure.
            turn.Account.Info.PremiumEnd = 0;
            turn.Account.Info.IsPremium = false;
            turn.GrantBeyondLimits(ItemType.PREMIUM.Of("premium", 30 * 24 * 60), ItemType.MODIFIER.Of("boost_sawmill"));
            turn.GrantBeyondLimits(turn.Account.Recipes.Find(recipe => recipe.TemplateId == "make_ingot").Ingredients);
        });
        Move(Year);
        string craft = null;
        Turn(turn =>
        {
            Assert.False(turn.Account.Info.IsPremium);
            turn.Publish(new PlayerSignedIn());
            turn.Account.RunningCrafts.Clear();
            craft = turn.ExecuteRequest<CraftStartResultModel>(
                craft_start,
                new CraftRequestDto { CraftId = "make_ingot" }
            ).StartCraft.Uid;
        });

        // The clock returns by the same year, so only the time since the grant may count against
        // the premium.
        Move(-Year);
        Turn(turn =>
        {
            var info = turn.Account.Info;
            Assert.True(info.IsPremium);
            // The grant is in minutes and this check in seconds: 30 days are 2,592,000 seconds, of
            // which at most one day may be missing.
            Assert.InRange(info.PremiumEnd - turn.UnixNow, 29 * Day.TotalSeconds, 30 * Day.TotalSeconds);
            Assert.Contains(turn.Account.Modifiers, modifier => modifier.TemplateId == "boost_sawmill");
            Assert.InRange(turn.Account.QuestDay.Ends, 0, turn.Tomorrow.ToUnixTimeSeconds());
        });
        Move(Day);
        Turn(turn => turn.ExecuteRequest(craft_collect, new TakeCraftRequestDto { Uid = craft, Unlimited = true }));

        void Turn(Action<Turn> act) => RunTurn(Ada, act);

        // RestartServer only sets the new time, so a step with no extra time follows it to let the
        // server act on the change.
        void Move(TimeSpan time)
        {
            if (isOffMeanwhile)
                RestartServer(time);
            Server.Step(isOffMeanwhile ? default : time);
        }
    }

    [Fact]
    public void Lost_premium_time_is_given_back_even_if_the_data_of_another_player_is_damaged()
    {
        RunTurn(Bob, turn => turn.GrantBeyondLimits(ItemType.PREMIUM.Of("premium", 30 * 24 * 60)));
        RestartServer(Year);
        Server.Step();
        // The damage is committed before the restart, because the new server reads the database
        // file again.
        Server.Store.Execute("UPDATE documents SET body = '{damaged' WHERE account = ?1", Ada.Player.ID);
        Server.Store.Commit();

        RestartServer(-Year);
        Server.Step();
        Assert.True(RunTurn(Bob, turn => turn.Account.Info.IsPremium));
    }

    /// <summary>With an empty battery, a machine starts with a date decades ago, and is set right later.</summary>
    [Fact]
    public void A_clock_that_was_decades_behind_moves_the_game_time_by_two_days_at_most()
    {
        var before = GetGameTime();

        // The game's time never goes back, so corrections are rounded up to whole days. Each one can add up to a day.
        RestartServer(-30 * Year);
        Assert.InRange(GetGameTime(), before, before + Day);
        Server.Step(30 * Year);
        Assert.InRange(GetGameTime(), before, before + 2 * Day);

        // From now on, time passes as usual.
        RestartServer(3 * Day);
        // Both bounds still start from the first reading, so the two days of earlier corrections
        // are allowed on top of the three that pass.
        Assert.InRange(GetGameTime(), before + 3 * Day, before + (3 + 2) * Day);

        DateTimeOffset GetGameTime() => RunTurn(Ada, turn => turn.Now);
    }
}
