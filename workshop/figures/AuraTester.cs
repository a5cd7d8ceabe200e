namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Gives every unit an aura when a fight begins, and adds one on the ground.</summary>
public sealed class AuraTester(BattleMessenger battleMessenger, UnitsInBattle units) : IInitializable
{
    /// <summary>The id of the last aura. The ids are 1, 2, 3 and so on.</summary>
    int _numberToAdd;

    public void Initialize() =>
        battleMessenger.Subscribe<BattleStatusSignal>(signal =>
        {
            if (signal.BattleStatus == BattleStatus.Update)
                AuraForAll();
        });

    public void AuraForAll()
    {
        foreach (var unit in units.Units.Values)
            battleMessenger.RaiseEvent(new UnitAuraStartSignal(new() { Id = CreateId(), TargetUid = unit.Uid }));

        var position = units.Units.Values.First().Position;
        battleMessenger.RaiseEvent(new WorldAuraStartSignal(new() { AuraBattleId = CreateId(), Position = position }));

        string CreateId()
        {
            _numberToAdd++;
            return $"{_numberToAdd}";
        }
    }
}
