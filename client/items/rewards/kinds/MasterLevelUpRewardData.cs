namespace Korvo.Game.Rewards;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>The new level of a building's master.</summary>
public sealed class MasterLevelUpRewardData(
    ItemFactory itemFactory,
    PlayerHouses playerHouses,
    DynamicConfig config,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : RewardData(itemFactory)
{
    public int MasterLevel;

    /// <summary>The previous efficiency of master and building together, and what the new level adds.</summary>
    public float[] MasterEfficiencyData;
    public ContentReference MasterIcon;
    public List<ItemBase> UnlockedRecipes = [];

    public int RecipesCount => UnlockedRecipes.Count;

    public override void SetRewardContainer(BaseRewardContainer container)
    {
        base.SetRewardContainer(container);
        if (container is not MasterLevelUpRewardContainer levelUp)
            return;

        MasterLevel = levelUp.MasterLevel;
        MasterEfficiencyData = [0, 0];
        var master = config.GetBuildingMaster(levelUp.BuildingType, MasterLevel);
        if (master == null)
            return;

        // If there is no previous level, compares the new one with itself, so that it adds nothing.
        var previousMaster = config.GetBuildingMaster(levelUp.BuildingType, MasterLevel - 1) ?? master;
        int houseEfficiency = playerHouses.GetHouseByType(levelUp.BuildingType)?.Config.CraftEffective ?? 0;
        int previousEfficiency = previousMaster.CraftEffective + houseEfficiency;
        int addedEfficiency = master.CraftEffective - previousMaster.CraftEffective;
        MasterEfficiencyData = [previousEfficiency, addedEfficiency];
        MasterIcon = clientConfigs.Value.GetCitizen(master.CitizenId)?.Icon ?? MasterIcon;
        UnlockedRecipes = [.. _itemFactory.GetItems(master.UnlockedRecipes)];
    }

    public sealed class MasterLevelUpFactory : Factory<MasterLevelUpRewardData>;
}
