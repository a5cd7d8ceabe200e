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
/// The music of a battle: bosses and other players have their own. It ends with the fight, so that victory or defeat is
/// called into silence.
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
        battleMessenger.Subscribe<SpawnEntityRemoteSignal>(signal => Meet(signal.Entity)).AddTo(Object);
        battleMessenger.Subscribe<BattleStatusSignal>(StatusChanged).AddTo(Object);
        battleMessenger.Subscribe<UpdateAbilityCooldown>(AbilityCooledDown).AddTo(Object);
    }

    public EventReference[] GetEvents() => [_boss, _duel, _fight, _ready];

    protected override void Started()
    {
        foreach (var entity in _battleModel.AllEntities)
            Meet(entity);
        if (!_hasBoss)
            _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Fight, _isDuel ? _duel : default));
    }

    /// <summary>A boss may wait until the last round.</summary>
    void Meet(BattleEntity entity)
    {
        if (_hasBoss || !entity.IsBoss)
            return;
        _hasBoss = true;
        _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Fight, _boss));
    }

    void StatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.UpdateStart)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_fight, 0));
        else if (signal.BattleStatus == BattleStatus.End)
            _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Off));
    }

    /// <summary>Only the player's own heroes tell him that they are ready.</summary>
    void AbilityCooledDown(UpdateAbilityCooldown signal)
    {
        if (signal.AbilityCooldown <= 0 && _units.GetUnitById(signal.UnitId)?.TeamId == _battleModel.PlayerTeamId)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_ready, 0));
    }
}
