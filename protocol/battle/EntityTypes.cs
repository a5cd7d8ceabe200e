namespace Korvo.Battle;

/// <summary>What the server calls the things on the field.</summary>
public static class EntityTypes
{
    public const string Unit = "battle_unit",
        Tower = "battle_tower",
        Projectile = "projectile";
}
