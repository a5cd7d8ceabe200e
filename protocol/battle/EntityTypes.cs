namespace Korvo.Battle;

/// <summary>What the server calls the things on the field.</summary>
public static class EntityTypes
{
    public const string Unit = "battle_unit";
    public const string Tower = "battle_tower";
    public const string Projectile = "projectile";
}
