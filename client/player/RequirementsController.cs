namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;

/// <summary>Decides whether the player has come far enough for something that the game opens step by step.</summary>
public sealed class RequirementsController(
    TechnologyStorage technologyStorage, CraftStorage craftStorage, PlayerCurrencies playerCurrencies, PlayerHouses houses,
    PlayerAccountInfo accountInfo, CampaignStorage campaignStorage)
{
    public bool IsRequirementsCompleted(List<ShortItemDto> requirements) => requirements == null || requirements.TrueForAll(IsRequirementsCompleted);

    public bool IsAnyRequirementCompleted(List<ShortItemDto> requirements) =>
        requirements is not { Count: > 0 } || requirements.Exists(IsRequirementsCompleted);

    /// <summary>A requirement of a kind that has no rule is met.</summary>
    public bool IsRequirementsCompleted(ShortItemDto requirement) => requirement.Type switch
    {
        ItemType.BUILD => houses.GetHouseByType(requirement.Id)?.Level.Value >= requirement.Value,
        ItemType.COIN => playerCurrencies.IsHave(requirement.Id, requirement.Value) || craftStorage.IsHaveRecipe(requirement.Id, requirement.Value),
        ItemType.TECH => technologyStorage.GetTechnology(requirement.Id)?.Level >= requirement.Value,
        ItemType.PLAYER => accountInfo.Level.Value >= requirement.Value,
        ItemType.RECIPE => craftStorage.GetRecipeProgress(requirement.Id) >= requirement.Value,
        ItemType.BUILD_MASTER => houses.GetHouseByType(requirement.Id)?.MasterData is { IsExisting: true } master && master.MasterLevel >= requirement.Value,
        ItemType.GRIND_BATTLE => campaignStorage.GetGrindStatistic(requirement.Id)?.WinCount >= requirement.Value,
        ItemType.MISSION => campaignStorage.FindMissionByName(requirement.Id) is not { } mission || mission.State == MissionState.Complete,
        _ => true,
    };

    public bool IsLaboratoryCreated() => houses.GetHouseByType(HousesConst.LABORATORY_HOUSE)?.Level.Value > 0;
}
