namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>Tracks the attacks in the snapshots, and raises signals when they begin and when they hit.</summary>
public sealed class AttacksModel(
    BattleMessenger battleMessenger,
    UnitsInBattle units,
    IGridManager gridManager,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : IInitializable
{
    /// <summary>
    /// All attacks of the battle that have a cast, by id. They stay here after their casts, because projectiles hit
    /// later.
    /// </summary>
    readonly Dictionary<string, AttackContainer> _attacks = [];

    readonly List<AttackContainer> _casting = [];

    public void Initialize() => battleMessenger.Subscribe<UpdateBattleModelSignal>(BattleUpdate);

    public AttackContainer GetAttack(string attackId) => _attacks.GetValueOrDefault(attackId ?? "");

    void BattleUpdate(UpdateBattleModelSignal signal)
    {
        if (units.Units.Count == 0)
            return; // An attack needs its attacker and its targets from the start.

        var casts = signal.BattleUpdate.cast ?? []; // A cast that is no longer in the list has ended.
        foreach (var attack in _casting)
            if (!casts.Any(cast => cast.uid == attack.Id))
                attack.RemainCastTime.Value = 0;

        _casting.Clear();
        foreach (var cast in casts)
            _casting.Add(GetOrAddAttack(cast));

        foreach (var fire in signal.BattleUpdate.fire ?? [])
            ApplyHit(fire);
    }

    AttackContainer GetOrAddAttack(BattleCastModel cast)
    {
        if (GetAttack(cast.uid) is { } known)
        {
            known.RemainCastTime.Value = cast.remainCastUpdates;
            return known;
        }

        var ability = clientConfigs.Value.AbilitiesConfig.GetConfig(cast.visualId);
        var attack = new AttackContainer(cast.uid, cast.ownerId, ability, auraConfig: null, units, gridManager);
        _attacks[cast.uid ?? ""] = attack;
        attack.AddCastData(cast);
        battleMessenger.RaiseEvent(new AddCastSignal(attack));
        return attack;
    }

    void ApplyHit(BattleFireModel fire)
    {
        var attack = GetAttack(fire.uid);
        if (attack != null)
        {
            attack.AddFire(fire);
        }
        else
        {
            // The attack is not stored, because all its hits are in this record.
            var ability = string.IsNullOrEmpty(fire.spellVisualId)
                ? null
                : clientConfigs.Value.AbilitiesConfig.GetConfig(fire.spellVisualId);
            var aura = string.IsNullOrEmpty(fire.auraVisualId)
                ? null
                : clientConfigs.Value.AurasConfig.GetConfig(fire.auraVisualId);
            attack = new(fire.uid, fire.ownerId, ability, aura, units, gridManager);
            attack.AddCastWithFire(fire);
            battleMessenger.RaiseEvent(new AddCastSignal(attack));
        }
        battleMessenger.RaiseEvent(new UpdateFireSignal(attack));
    }
}
