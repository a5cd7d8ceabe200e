namespace Korvo.Battle;

using Korvo.Audio;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;

/// <summary>
/// Plays the music of a battle. Boss battles and battles between players have their own. The music stops when the
/// battle ends, before the result is shown.
/// </summary>
public sealed class BattleMusic : Component, IHaveSounds
{
    [Authored("boss")]
    EventReference _boss;

    [Authored("duel")]
    EventReference _duel;

    [Authored("fight")]
    EventReference _fight;

    [Authored("ready")]
    EventReference _ready;

    GameMessenger _gameMessenger;
    RemoteBattleModel _battleModel;
    UnitsInBattle _units;
    bool _isDuel;
    bool _hasBoss;

    [Inject]
    void Construct(
        GameMessenger gameMessenger,
        BattleMessenger battleMessenger,
        RemoteBattleModel battleModel,
        UnitsInBattle units,
        BattleInviteCallbackModel invite
    )
    {
        _gameMessenger = gameMessenger;
        _battleModel = battleModel;
        _units = units;
        _isDuel = invite.IsPvP;
        battleMessenger.Subscribe<UpdateBattleModelSignal>(OnBattleUpdated).AddTo(Object);
        battleMessenger.Subscribe<BattleStatusSignal>(OnStatusChanged).AddTo(Object);
        battleMessenger.Subscribe<UpdateAbilityCooldown>(OnAbilityCooldownUpdated).AddTo(Object);
    }

    [Unused]
    public EventReference[] GetEvents() => [_boss, _duel, _fight, _ready];

    protected override void Started()
    {
        _hasBoss |= HasBoss(_battleModel.AllEntities);
        Play();
    }

    void Play()
    {
        EventReference piece = default; // the usual music
        if (_hasBoss)
            piece = _boss;
        else if (_isDuel)
            piece = _duel;

        _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Fight, piece));
    }

    /// <summary>Switches to the boss music if a boss appears. This can be as late as the last round.</summary>
    void OnBattleUpdated(UpdateBattleModelSignal signal)
    {
        if (_hasBoss || !signal.IsNewRoundUpdate || !HasBoss(signal.BattleUpdate.entities))
            return;
        _hasBoss = true;
        Play();
    }

    static bool HasBoss(List<BattleEntity> entities) => entities.Exists(entity => entity.IsBoss);

    void OnStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.UpdateStart)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_fight, delay: 0));
        else if (signal.BattleStatus == BattleStatus.End)
            _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Off));
    }

    /// <summary>
    /// Plays a sound when one of the player's own heroes can use his skill, which means that its progress has reached
    /// 1.
    /// </summary>
    void OnAbilityCooldownUpdated(UpdateAbilityCooldown signal)
    {
        if (signal.AbilityCooldown >= 1 && _units.GetUnitById(signal.UnitId)?.TeamId == _battleModel.PlayerTeamId)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_ready, delay: 0));
    }
}
