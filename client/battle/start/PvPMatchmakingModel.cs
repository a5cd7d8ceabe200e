namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Ladder;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The data for the search for a rated battle: its state, the opponent and the countdown.</summary>
[DataRoot("PvPMatchmakingModel")]
public sealed class PvPMatchmakingModel
{
    public const string PVP_COUNTDOWN_IMAGE_NAME = "pvp_countdown_{0}";

    /// <summary>Seconds for which the screen shows that the opponent has left.</summary>
    const int TIME_TO_SHOW_LEAVE = 2;

    readonly LadderStorage _ladderStorage;
    readonly GameMessenger _gameMessenger;
    readonly UIMessenger _uiMessenger;
    DateTimeOffset _searchStartTime;
    DateTimeOffset _enemyFoundTime;
    IDisposable _nextSearch;

    public PvPMatchmakingModel(GameMessenger gameMessenger, UIMessenger uiMessenger, LadderStorage ladderStorage)
    {
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
        _ladderStorage = ladderStorage;
        CurrentState.Subscribe(state =>
            IsShowEnemyInfo.Value = state is MatchmakingState.BATTLE_COUNTDOWN or MatchmakingState.START_BATTLE
        );
        BattleCountdown.Subscribe(seconds =>
            BattleCountdownStr.Value = string.Format(PVP_COUNTDOWN_IMAGE_NAME, seconds)
        );

        gameMessenger.Subscribe<PvPMatchmakingInitSignal>(_ => CurrentState.Value = MatchmakingState.INIT);
        gameMessenger.Subscribe<PvPMatchmakingStartSignal>(_ => StartSearch());
        gameMessenger.Subscribe<PvPMatchmakingCanceledSignal>(_ => Reset());
        gameMessenger.Subscribe<BattleLoadStartSignal>(OnBattleLoadStarted);
        gameMessenger.Subscribe<BattleStartErrorSignal>(OnBattleStartFailed);
        uiMessenger.Subscribe(TRY_CANCEL_BATTLE_SEARCH, _ => TryCancel());
        uiMessenger.Subscribe(BATTLE_PREPARE_PVP, _ => Reset());
        uiMessenger.Subscribe(BATTLE_START, _ => Reset()); // A returning player may have missed the preparation.
    }

    /// <summary>One of <see cref="MatchmakingState"/>.</summary>
    public SpecialReactiveProperty<string> CurrentState { get; } = new(MatchmakingState.NONE);
    public SpecialReactiveProperty<int> BattleCountdown { get; } = new(0);

    /// <summary>The name of the image for the countdown.</summary>
    public SpecialReactiveProperty<string> BattleCountdownStr { get; } = new("");
    public SpecialReactiveProperty<int> EnemyId { get; } = new(0);
    public SpecialReactiveProperty<string> EnemyName { get; } = new();
    public SpecialReactiveProperty<int> EnemyLevel { get; } = new(0);
    public SpecialReactiveProperty<int> EnemyPower { get; } = new(0);
    public SpecialReactiveProperty<int> EnemyRating { get; } = new(0);

    /// <summary>The opponent's league; null while it is unknown.</summary>
    public SpecialReactiveProperty<LadderLeague> EnemyTier { get; } = new();
    public string EnemyEmblem => EnemyTier.Value?.Icon ?? LadderPlayerData.NoLeague;
    public SpecialReactiveProperty<bool> IsShowEnemyInfo { get; } = new(false);

    /// <summary>True when it is too late to leave the search.</summary>
    public SpecialReactiveProperty<bool> IsDisableCancelButtons { get; } = new(false);

    /// <summary>
    /// The seconds that it took to find the last opponent; 0 if the player has returned to a running battle.
    /// </summary>
    public float LastSearchTime =>
        _searchStartTime == default ? 0 : (float)(_enemyFoundTime - _searchStartTime).TotalSeconds;

    public void EnemyFounded(int id, string name, int level, int power, double rating, string tierId, int timeToStart)
    {
        _enemyFoundTime = TimeTools.Now;
        EnemyId.Value = id;
        EnemyName.Value = name;
        EnemyLevel.Value = level;
        EnemyPower.Value = power;
        EnemyRating.Value = (int)rating;
        BattleCountdown.Value = timeToStart;
        EnemyTier.Value = _ladderStorage.LadderSeasonData.LadderLeagues.Find(league => league.Id == tierId);
        CurrentState.Value = MatchmakingState.BATTLE_COUNTDOWN;
        _uiMessenger.Raise(BATTLE_ENEMY_FOUND);
    }

    /// <summary>Called during the server's countdown. The body of the reply contains the remaining seconds.</summary>
    public void OnCountdownTickEvent(RemoteModel reply)
    {
        if (int.TryParse(reply.Body, out int seconds))
            BattleCountdown.Value = Math.Abs(seconds);
        if (BattleCountdown.Value <= 1 && CurrentState.Value == MatchmakingState.BATTLE_COUNTDOWN)
            IsDisableCancelButtons.Value = true;
    }

    /// <summary>
    /// Called when the opponent leaves, which is possible even in the last seconds of the countdown. After a moment the
    /// search starts again, and the player can cancel it again.
    /// </summary>
    public void OpponentLeave()
    {
        CurrentState.Value = MatchmakingState.BATTLE_LEAVE;
        IsDisableCancelButtons.Value = false;
        _uiMessenger.Raise(BATTLE_SEARCH_CANCELED); // Resets the screen; the search continues.

        _nextSearch?.Dispose();
        _nextSearch = Clock.After(
            TIME_TO_SHOW_LEAVE,
            () =>
            {
                // The player may have cancelled, or a new opponent may have been found.
                if (CurrentState.Value == MatchmakingState.BATTLE_LEAVE)
                    StartSearch();
            }
        );
    }

    /// <summary>Sets the name of the opponent in a duel, which needs no search.</summary>
    public void SetEnemyName(string name) => EnemyName.Value = name;

    /// <summary>
    /// Ends the search. The opponent's id and the length of the search are kept for the analytics after the battle.
    /// </summary>
    public void Reset()
    {
        CurrentState.Value = MatchmakingState.NONE;
        EnemyTier.Value = null;
        IsDisableCancelButtons.Value = false;
    }

    void StartSearch()
    {
        CurrentState.Value = MatchmakingState.SEARCH_OPPONENT;
        _searchStartTime = TimeTools.Now;
        _enemyFoundTime = _searchStartTime; // until an opponent is found
    }

    void TryCancel()
    {
        if (CurrentState.Value is not (MatchmakingState.NONE or MatchmakingState.START_BATTLE))
            _gameMessenger.RaiseEvent(new PvPMatchmakingTryCancelSignal());
    }

    void OnBattleLoadStarted(BattleLoadStartSignal signal)
    {
        if (signal.BattleType == BattleType.RATING_PVP)
            CurrentState.Value = MatchmakingState.START_BATTLE;
    }

    void OnBattleStartFailed(BattleStartErrorSignal signal)
    {
        if (signal.BattleType != BattleType.RATING_PVP)
            return;
        _uiMessenger.Raise(BATTLE_SEARCH_CANCELED);
        Reset();
    }
}
