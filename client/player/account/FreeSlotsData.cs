namespace Korvo.Game.Player;

/// <summary>How many crafts can be started now, and whether to offer another slot.</summary>
public sealed record FreeSlotsData(int FreeSlotsCount, bool IsNeedShowPlusSlot)
{
    /// <summary>Whoever may have more slots than this has no more to gain.</summary>
    public const int MAX_SLOTS_WITH_PLUS = 9;
}
