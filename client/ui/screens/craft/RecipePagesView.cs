namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A popup about the selected recipe, with arrows to the next ones in the list of the craft screen.</summary>
public abstract class RecipePagesView : BasePopupView
{
    [Authored("previous")]
    Button _previousRecipeButton;

    [Authored("next")]
    Button _nextRecipeButton;
    CacheDataController _cacheDataController;
    CraftStorage _craftStorage;
    PlayerHouses _playerHouses;
    List<CraftItem> _pages = [];

    [Inject]
    void Construct(CacheDataController cache, CraftStorage craftStorage, PlayerHouses houses)
    {
        _cacheDataController = cache;
        _craftStorage = craftStorage;
        _playerHouses = houses;
    }

    CraftItem Recipe => _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
    int PageIndex => _pages.FindIndex(page => page.ItemId == Recipe?.ItemId);

    public void SelectPreviousRecipe() => SelectRecipe(PageIndex - 1);

    public void SelectNextRecipe() => SelectRecipe(PageIndex + 1);

    /// <summary>Reads the list of recipes, and shows the selected one. Called once each time the popup opens.</summary>
    protected void OpenPages()
    {
        // Without a list, there are no arrows.
        bool hasList = !_craftStorage.IsNeedHidePaginators;
        _pages = hasList ? _craftStorage.SelectedCraftData?.GroupedItems ?? [] : [];
        _craftStorage.IsNeedHidePaginators = false; // It is set for one opening only.
        ShowPage();
    }

    void SelectRecipe(int page)
    {
        var recipe = _pages.ElementAtOrDefault(page);
        if (recipe == null)
            return;

        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, recipe);
        ShowPage();
        Raise(RECIPE_CHANGED);
    }

    void ShowPage()
    {
        _cacheDataController.AddCacheData(
            UIConst.BUILDING_FOR_RECIPE_CACHE_NAME,
            _playerHouses.GetHouseByType(Recipe?.recipeConfig.HouseType)
        );

        int page = PageIndex;
        bool hasArrows = page >= 0 && _pages.Count > 1;
        _previousRecipeButton.Object.SetActive(hasArrows);
        _nextRecipeButton.Object.SetActive(hasArrows);
        _previousRecipeButton.Interactable = page > 0;
        _nextRecipeButton.Interactable = page < _pages.Count - 1;
    }
}
