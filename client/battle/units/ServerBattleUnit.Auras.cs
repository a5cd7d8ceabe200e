namespace Korvo.Battle.BattleUnit;

using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;

// The auras that the snapshots add to a unit and remove from it.
public sealed partial class ServerBattleUnit
{
    BattleEntityAura[] Auras => BattleEntity.Auras ?? [];

    bool HasAura(string tag) => Array.Exists(Auras, aura => aura.Tag == tag);

    /// <summary>
    /// Compares the auras by their ids, which are their visual ids. Called before <see cref="BattleEntity"/> is replaced.
    /// </summary>
    void UpdateAuras(BattleEntity next)
    {
        BattleEntityAura[] before = Auras;
        BattleEntityAura[] now = next.Auras ?? [];
        if (before.Length == 0 && now.Length == 0)
            return;

        // New auras come first. Otherwise, a unit would be free for a moment when one stun replaces another.
        foreach (var aura in now.Except(before))
            RaiseAuraStarted(aura);
        foreach (var aura in before.Except(now))
            RaiseAuraStopped(aura);

        foreach (var aura in now)
            _unitMessenger.RaiseEvent(new OwnUnitAuraUpdateSignal(aura.VisualId, aura.LastTime));
    }

    void RaiseAuraStarted(BattleEntityAura aura)
    {
        var record = ToAuraDto(aura);
        Messenger.RaiseEvent(new UnitAuraStartSignal(record));
        _unitMessenger.RaiseEvent(new OwnUnitAuraStartSignal(record));
    }

    void RaiseAuraStopped(BattleEntityAura aura)
    {
        Messenger.RaiseEvent(new AuraStopSignal(aura.VisualId, Uid));
        _unitMessenger.RaiseEvent(new OwnUnitAuraStopSignal(aura, Uid));
    }

    void OnAurasRequested(GetUnitAllAurasSignal request)
    {
        if (request.UnitId == Uid && Auras.Length > 0)
            request.OnGetAllAuras?.Invoke([.. Auras.Select(ToAuraDto)]);
    }

    UnitAuraDto ToAuraDto(BattleEntityAura aura) =>
        new()
        {
            Id = aura.VisualId,
            CasterUid = Uid, // The snapshots do not contain the real caster.
            TargetUid = Uid,
            Tag = aura.Tag,
        };
}
