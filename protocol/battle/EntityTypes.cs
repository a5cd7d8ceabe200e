namespace Korvo.Battle;

/// <summary>The values of <see cref="BattleEntity.Type"/>.</summary>
public static class EntityTypes
{
    public const string Unit = "battle_unit";
    public const string Tower = "battle_tower";
    public const string Projectile = "projectile";
}
