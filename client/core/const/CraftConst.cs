namespace Korvo.Const;

/// <summary>
/// The last seconds of a craft or an upgrade can be skipped for nothing; so many of them, before any bonus.
/// </summary>
[Unused]
public static class CraftConst
{
    public const int NON_PREMIUM_FREE_CRAFT_TIME = 10;
    public const int FREE_UPGRADE_BUILDING_TIME = 10;
}
