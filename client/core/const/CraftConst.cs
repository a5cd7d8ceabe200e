namespace Korvo.Const;

/// <summary>
/// In the last seconds of a craft or an upgrade, the player can finish it for free. This is the number of seconds
/// without bonuses.
/// </summary>
[Unused]
public static class CraftConst
{
    public const int NON_PREMIUM_FREE_CRAFT_TIME = 10;
    public const int FREE_UPGRADE_BUILDING_TIME = 10;
}
