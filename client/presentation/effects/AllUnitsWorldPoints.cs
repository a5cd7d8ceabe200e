namespace Korvo.Presentation;

using Korvo.Battle.Messenger;
using Korvo.Game.Controllers;

/// <summary>Where effects find the bodies of the fighters.</summary>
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

    /// <summary>Null for somebody who is not there.</summary>
    public IUnitWorldPoints GetUnitPoints(string uid) =>
        string.IsNullOrEmpty(uid) ? null : _unitWorldPoints.GetValueOrDefault(uid);
}
