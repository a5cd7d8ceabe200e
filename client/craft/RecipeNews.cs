namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// Says a word about a recipe that the player has had for a while, when a building or a technology lets him use it at
/// last. Of all others he is told where they come from, and of some by a citizen.
/// </summary>
public sealed class RecipeNews(
    CraftStorage craftStorage,
    PlayerHouses houses,
    TechnologyStorage technologies,
    NotificationController notices,
    GameMessenger gameMessenger,
    ItemFactory itemFactory,
    SpecialReactiveProperty<ClientConfigs> configs
) : IInitializable, IDisposable
{
    public void Initialize()
    {
        gameMessenger.Subscribe<HouseUpdateCompleteSignal>(OnHouseRisen);
        gameMessenger.Subscribe<TechnologyLearnSignal>(OnTechnologyLearned);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<HouseUpdateCompleteSignal>(OnHouseRisen);
        gameMessenger.Unsubscribe<TechnologyLearnSignal>(OnTechnologyLearned);
    }

    void OnHouseRisen(HouseUpdateCompleteSignal signal)
    {
        if (houses.GetHouse(signal.ToHouseId, false) is { } house)
            Tell(ItemType.BUILD, house.Type, house.Level.Value);
    }

    void OnTechnologyLearned(TechnologyLearnSignal signal)
    {
        if (technologies.GetTechnology(signal.Tech) is { } technology)
            Tell(ItemType.TECH, signal.Tech, technology.Level);
    }

    /// <summary>
    /// Tells of each recipe for which the thing that has just been reached was the last that it needed.
    /// </summary>
    void Tell(ItemType type, string id, int level)
    {
        var introduced = configs.Value.ClientLogicConfig.IntroducedRecipes;
        foreach (var recipe in craftStorage.AllCraftData.Values.SelectMany(data => data.CraftItems.Values))
        {
            if (recipe.RecipeType != RecipeTypes.ItemRecipe || !recipe.IsRequirementsComplete)
                continue;
            var needs = recipe.recipeConfig.UsageRequirements ?? [];
            bool hasWaitedForIt = needs.Exists(need => need.Type == type && need.Id == id && need.Value == level);
            if (hasWaitedForIt && !introduced.Contains(recipe.recipeConfig.Id))
                notices.ShowSideNotification(new OpenedRecipeNotificationData(recipe, itemFactory));
        }
    }
}
