/*
 * Combines the configured floor with the player's account and the item services. Nothing is
 * cached: prices, rewards and the active state are worked out at each read, so they follow the
 * current tower level and inventory, and each read returns a new list.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>One floor of the tower, as a battle can be started for it.</summary>
public sealed class TowerMissionData(TowerMissionClientView missionConfig, MissionContext context) : IMission
{
    public string MissionId => missionConfig.Id;
    public int Level => missionConfig.Level;
    public bool IsMissionActive => Level == context.AccountInfo.TowerLevel;
    /// <summary>
    /// OfType also drops the nulls that the factory returns for items it can't create.
    /// </summary>
    public List<ItemBase> Price => [.. missionConfig.Price.Select(item => context.ItemFactory.GetItem(item, null)).OfType<ItemBase>()];
    public List<ItemBase> AutoBattlePrice => Price;
    public float AutoBattleChance => 0;
    public List<ItemBase> Reward => [.. missionConfig.PossibleItems.Select(context.ItemFactory.GetItem).OfType<ItemBase>()];
    public List<ItemBase> PossibleMissedRewards => Reward.FindAll(context.ItemHelper.IsFull);

    public BattleType GetBattleType() => BattleType.TOWER;
    public string GetMissionType() => MissionTypes.PVE;
    public List<string> GetUsedResources() => [];
    public string GetMissionName() => $"{"battle_result_screen_view.tower_mission_name".Translate()} {Level}";
}
