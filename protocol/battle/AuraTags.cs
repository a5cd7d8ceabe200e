namespace Korvo.Battle;

/// <summary>The tags of auras that change how a unit moves or is shown.</summary>
public static class AuraTags
{
    public const string Teleport = "teleport";
    public const string Jump = "jump";
    public const string Hook = "hook";
    public const string Stun = "stun";
    public const string Steadfastness = "steadfastness";
    public const string Stealth = "stealth";
    public const string AllyProtection = "ally_protection";
}
