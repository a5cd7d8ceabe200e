/*
 * Drives the client's matchmaking model through a search, a found opponent, a countdown and the
 * ways in which these can end. Raise and TryCancel act inside the client, while Push and
 * PushCountdown send messages from the server and let the game run a few steps. After each event
 * the tests read the state from the model. The order of events matters, since each one starts from
 * the state that the last one left.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.UI;

/// <summary>The search for an opponent in a rated battle, until the battle starts.</summary>
public sealed class MatchmakingTests : SignedInFixture
{
    PvPMatchmakingModel Model => _pair.GetService<PvPMatchmakingModel>();

    [Fact]
    public void Matchmaking_continues_when_the_found_opponent_leaves()
    {
        Raise(new PvPMatchmakingInitSignal());
        Raise(new PvPMatchmakingStartSignal());
        _pair.Wait(75);
        Push(
            RemoteEventName.battle_rating_invite_notification,
            new RatingBattleInviteNotificationDTO
            {
                EnemyId = 7,
                EnemyName = "Ada",
                EnemyLvl = 12.9f,
                EnemyRating = 1200.5,
                TimeToStart = 5,
            }
        );
        Assert.Equal(MatchmakingState.BATTLE_COUNTDOWN, Model.CurrentState.Value);
        Assert.True(Model.IsShowEnemyInfo.Value);
        Assert.Equal("Ada", Model.EnemyName.Value);
        // The fractions of level and rating are dropped, not rounded: 12.9 becomes 12.
        Assert.Equal(12, Model.EnemyLevel.Value);
        Assert.Equal(1200, Model.EnemyRating.Value);
        Assert.Equal("pvp_countdown_5", Model.BattleCountdownStr.Value);
        // The search lasted for the 75 seconds waited above. The tolerance covers the steps around
        // them.
        Assert.Equal(75, Model.LastSearchTime, 0.2);

        Push(RemoteEventName.reset_rating_pvp_battle_queue, new RemoteModel());
        Assert.Equal(MatchmakingState.BATTLE_LEAVE, Model.CurrentState.Value);
        Assert.False(Model.IsShowEnemyInfo.Value);

        // The search would start again after two seconds, but the next opponent is found before.
        Push(
            RemoteEventName.battle_rating_invite_notification,
            new RatingBattleInviteNotificationDTO { EnemyName = "Bob", TimeToStart = 5 }
        );
        // Three seconds exceed the delay of two, so a restart that was still pending would show
        // here as SEARCH_OPPONENT.
        _pair.Wait(3);
        Assert.Equal(MatchmakingState.BATTLE_COUNTDOWN, Model.CurrentState.Value);

        // Nobody else is found this time.
        Push(RemoteEventName.reset_rating_pvp_battle_queue, new RemoteModel());
        _pair.Wait(3);
        Assert.Equal(MatchmakingState.SEARCH_OPPONENT, Model.CurrentState.Value);
        // The 75 seconds of the first search must not be carried over into the new one.
        Assert.Equal(0, Model.LastSearchTime);
    }

    [Fact]
    public void The_player_can_cancel_matchmaking_until_the_last_second()
    {
        // Notes the state at each cancel signal that gets through, so a refused attempt leaves no
        // entry.
        var cancelledStates = new List<string>();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<PvPMatchmakingTryCancelSignal>(_ => cancelledStates.Add(Model.CurrentState.Value));
        TryCancel(); // There is no search yet.

        Raise(new PvPMatchmakingStartSignal());
        PushCountdown("1"); // A late message: no opponent has been found.
        Assert.False(Model.IsDisableCancelButtons.Value);
        TryCancel();

        Push(
            RemoteEventName.battle_rating_invite_notification,
            new RatingBattleInviteNotificationDTO { TimeToStart = 5 }
        );
        PushCountdown("-3");
        PushCountdown("soon");
        // The sign of "-3" is dropped, and "soon", which is no number, leaves the 3 in place.
        Assert.Equal(3, Model.BattleCountdown.Value);
        Assert.False(Model.IsDisableCancelButtons.Value);
        PushCountdown("1");
        Assert.True(Model.IsDisableCancelButtons.Value);

        // Once the battle is loading, it is too late.
        Raise(new BattleLoadStartSignal(BattleType.PVE));
        Raise(new BattleLoadStartSignal(BattleType.RATING_PVP));
        TryCancel();
        Assert.Equal([MatchmakingState.SEARCH_OPPONENT], cancelledStates);

        // The opponent can still leave, and the battle can fail to start.
        Push(RemoteEventName.reset_rating_pvp_battle_queue, new RemoteModel());
        Assert.Equal(MatchmakingState.BATTLE_LEAVE, Model.CurrentState.Value);
        // The last second and the loading had locked the buttons. The opponent's leaving has to
        // unlock them.
        Assert.False(Model.IsDisableCancelButtons.Value);

        Raise(new BattleStartErrorSignal(BattleType.RATING_PVP));
        Assert.Equal(MatchmakingState.NONE, Model.CurrentState.Value);
        Assert.False(Model.IsDisableCancelButtons.Value);
    }

    void TryCancel() => _pair.GetService<UIMessenger>().Raise("TryCancelBattleSearch");

    void PushCountdown(string seconds) =>
        Push(RemoteEventName.battle_invite_countdown, new RemoteModel { Body = seconds });

    /// <summary>
    /// No step follows, and the last test reads the state straight after raising an error, so the
    /// handlers have to run within this call.
    /// </summary>
    void Raise<T>(T signal)
        where T : IGameSignal => _pair.GetService<GameMessenger>().RaiseEvent(signal);

    void Push(RemoteEventName name, object record)
    {
        _pair.Server.Game.Broadcast(name, record);
        // Gives the message time to reach the client, so that callers can check the model at once.
        _pair.Step(5);
    }
}
