namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Gives every unit an aura when a fight begins, and adds one on the ground. Their ids are numbers.</summary>
public sealed class AuraTester(BattleMessenger battleMessenger, UnitsInBattle units) : IInitializable
{
    int _lastAuraNumber;

    public void Initialize() =>
        battleMessenger.Subscribe<BattleStatusSignal>(signal =>
        {
            if (signal.BattleStatus == BattleStatus.Update)
                AddAuras();
        });

    public void AddAuras()
    {
        foreach (var unit in units.Units.Values)
            battleMessenger.RaiseEvent(
                new UnitAuraStartSignal(new() { Id = $"{++_lastAuraNumber}", TargetUid = unit.Uid })
            );
        battleMessenger.RaiseEvent(
            new WorldAuraStartSignal(
                new() { AuraBattleId = $"{++_lastAuraNumber}", Position = units.Units.Values.First().Position }
            )
        );
    }
}
