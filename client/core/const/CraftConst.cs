namespace Korvo.Const;

/// <summary>How many seconds before its end a craft or an upgrade can be finished for free, without bonuses.</summary>
[Unused]
public static class CraftConst
{
    public const int NON_PREMIUM_FREE_CRAFT_TIME = 10;
    public const int FREE_UPGRADE_BUILDING_TIME = 10;
}
