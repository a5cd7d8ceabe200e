namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>The effects that every hit may show, and how many of each effect a battle creates in advance.</summary>
public sealed class BattleVfxSettings
{
    public BattleVfxSetting BloodFxAddress = new();
    public BattleVfxSetting BloodSplash = new();
    public int FxPoolCount;
}

public sealed class BattleVfxSetting
{
    public ContentReference Asset;
    public int PoolCount;
}
