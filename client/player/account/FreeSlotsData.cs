namespace Korvo.Game.Player;

/// <summary>The number of crafts that can be started now, and whether to offer another slot.</summary>
public sealed record FreeSlotsData(int FreeSlotsCount, bool IsNeedShowPlusSlot)
{
    /// <summary>The highest number of slots at which the player is still offered another one.</summary>
    public const int MAX_SLOTS_WITH_PLUS = 9;
}
