/*
 * Describes a mission's enemy by its look, level, rarity and boss flag.
 */
namespace Korvo.Game.DTO;

public sealed class MissionEnemyDto
{
    public string VisualId;
    public int Level;
    public Rarity Rarity;
    public bool IsBoss;
}
