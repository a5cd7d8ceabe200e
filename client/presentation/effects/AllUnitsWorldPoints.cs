namespace Korvo.Presentation;

using Korvo.Battle.Messenger;
using Korvo.Game.Controllers;

/// <summary>Lets effects find the bind points on the models of the units.</summary>
public sealed class AllUnitsWorldPoints
{
    readonly Dictionary<string, IUnitWorldPoints> _unitWorldPoints = [];

    public AllUnitsWorldPoints(BattleMessenger battleMessenger)
    {
        battleMessenger.Subscribe<NewBattleUnitVisualSignal>(signal =>
            _unitWorldPoints[signal.Uid] = signal.UnitWorldPoints
        );
        battleMessenger.Subscribe<BattleUnitRemovedSignal>(signal => _unitWorldPoints.Remove(signal.BattleUnit.Uid));
    }

    /// <summary>Returns null if the unit does not exist.</summary>
    public IUnitWorldPoints GetUnitPoints(string uid) =>
        string.IsNullOrEmpty(uid) ? null : _unitWorldPoints.GetValueOrDefault(uid);
}
