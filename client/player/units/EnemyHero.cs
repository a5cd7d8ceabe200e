/*
 * Joins an enemy's record with its model parts and unit config. Level and rarity are copied on
 * creation; the other values are read from the config at each access.
 */
namespace Korvo.Game.Player;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>An enemy of a mission, with the data for its model.</summary>
public sealed class EnemyHero(MissionEnemyDto enemyDto, List<PartData> partDatas, UnitConfig unitConfig)
{
    public int Level = enemyDto.Level;
    public Rarity Rarity = enemyDto.Rarity;
    /// <summary>
    /// The caller's list itself, not a copy.
    /// </summary>
    public List<PartData> PartDatas = partDatas;

    public string VisualId => unitConfig.Id;
    public float LabyrinthScale => unitConfig.LabyrinthScale;
    public string AnimatorOverrideName => unitConfig.AnimatorOverrideName;
}
