namespace Korvo.Battle.Messenger;

/// <summary>
/// Another hero is being dragged over the cell of this hero. If he is dropped there, the two swap places.
/// </summary>
public sealed class ShowUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
