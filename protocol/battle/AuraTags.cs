namespace Korvo.Battle;

/// <summary>The tags of auras that change how a unit is shown.</summary>
public static class AuraTags
{
    public const string Teleport = "teleport",
        Jump = "jump",
        Hook = "hook",
        Stun = "stun",
        Steadfastness = "steadfastness",
        Stealth = "stealth";
    public const string AllyProtection = "ally_protection";
}
