/*
 * Answers requirement checks from the stores that own the data and keeps no copy, so an answer
 * reflects the moment of the call. The public checks pass this object to the extension methods
 * Meets, MeetsAll and MeetsAny, which see the player's progress through the explicit
 * IPlayerProgress members.
 */
namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using Korvo.Protocol;

/// <summary>Checks whether the player meets the requirements for content that is unlocked step by step.</summary>
public sealed class RequirementsController(
    TechnologyStorage technologyStorage,
    CraftStorage craftStorage,
    PlayerCurrencies playerCurrencies,
    PlayerHouses houses,
    PlayerAccountInfo accountInfo,
    CampaignStorage campaignStorage
) : IPlayerProgress
{
    public bool IsRequirementsCompleted(List<ShortItemDto> requirements) => this.MeetsAll(requirements);

    public bool IsRequirementsCompleted(ShortItemDto requirement) => this.Meets(requirement);

    public bool IsAnyRequirementCompleted(List<ShortItemDto> requirements) => this.MeetsAny(requirements);

    /// <summary>
    /// A missing house gives null, and null &gt; 0 is false, so it counts the same as a house at
    /// level 0.
    /// </summary>
    public bool IsLaboratoryCreated() => houses.GetHouseByType(HousesConst.LABORATORY_HOUSE)?.Level.Value > 0;

    int IPlayerProgress.Level => accountInfo.Level.Value;

    /// <summary>
    /// The id may name a currency or a recipe. Recipes are searched only if the currencies do not
    /// satisfy the count.
    /// </summary>
    bool IPlayerProgress.HasItem(string id, long count) =>
        playerCurrencies.IsHave(id, count) || craftStorage.IsHaveRecipe(id, count);

    int IPlayerProgress.GetCraftCount(string recipe) => craftStorage.GetRecipeProgress(recipe);

    int? IPlayerProgress.GetHouseLevel(string building) => houses.GetHouseByType(building)?.Level.Value;

    /// <summary>
    /// Null if the house is missing, has no master data, or its master does not exist yet.
    /// </summary>
    int? IPlayerProgress.GetMasterLevel(string building) =>
        houses.GetHouseByType(building)?.MasterData is { IsExisting: true } master ? master.MasterLevel : null;

    int? IPlayerProgress.GetTechnologyLevel(string technology) => technologyStorage.GetTechnology(technology)?.Level;

    int? IPlayerProgress.GetVictoryCount(string expedition) => campaignStorage.GetGrindStatistic(expedition)?.WinCount;

    MissionState? IPlayerProgress.GetMissionState(string mission) => campaignStorage.FindMissionByName(mission)?.State;
}
