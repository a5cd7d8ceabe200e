namespace Korvo.Game.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// The tabs of the craft screen. The last tab is stored separately for crafting and for merging.
public sealed partial class CraftStorage
{
    public const string ALL_BUILDINGS = "none";

    /// <summary>All tabs. The first tab shows the recipes of all buildings.</summary>
    public readonly List<TownHallBuilding> AllCraftDataWithBuildings = [];
    public readonly SpecialReactiveProperty<int> CurrentCraftGroupsCount = new(0);

    /// <summary>Whether the next popup about a recipe has no arrows to other recipes. The popup resets this.</summary>
    public bool IsNeedHidePaginators;
    public bool IsNeedShowFavourites;

    string _selectedBuildingType = "";
    string _lastSelectedMergeTab;
    string _lastSelectedCraftTab;

    public bool IsMergeModeActive { get; private set; }

    /// <summary>The visible tabs. For merging, only buildings where the player has something to merge.</summary>
    public List<TownHallBuilding> FilteredCraftTabs =>
        IsMergeModeActive
            ? AllCraftDataWithBuildings.FindAll(tab => tab.House == null || tab.CraftData.IsTabHaveAnyMergeRecipe)
            : AllCraftDataWithBuildings;

    public List<TownHallBuilding> AllNonZeroBuildings => AllCraftDataWithBuildings.FindAll(tab => tab.House != null);

    /// <summary>The building of the selected tab. If no tab is selected, reading this selects the first one.</summary>
    public string SelectedBuildingType
    {
        get
        {
            if (string.IsNullOrEmpty(_selectedBuildingType) && AllCraftDataWithBuildings is [var first, ..])
                SelectedBuildingType = first.BuildingId;
            return _selectedBuildingType;
        }
        set
        {
            _selectedBuildingType = value;
            CurrentCraftGroupsCount.Value = GetCraftData(value)?.AllCraftGroups.Count ?? 0;
            if (IsMergeModeActive)
                _lastSelectedMergeTab = value;
            else
                _lastSelectedCraftTab = value;
        }
    }

    public CraftData SelectedCraftData => GetCraftData(SelectedBuildingType);

    public int SelectedTabIndex => Math.Max(FilteredCraftTabs.IndexOf(GetCraftBuildingData(SelectedBuildingType)), 0);

    TownHallBuilding AllBuildingsTab => GetCraftBuildingData(ALL_BUILDINGS);

    /// <summary>Finds the tab of a building; null if it has none.</summary>
    public TownHallBuilding GetCraftBuildingData(string buildingType)
    {
        foreach (var tab in AllCraftDataWithBuildings)
            if (tab.BuildingId == buildingType)
                return tab;
        return null;
    }

    public void SelectDefaultTab()
    {
        if (AllBuildingsTab != null)
            SelectedBuildingType = ALL_BUILDINGS;
    }

    public void SetFavouriteMode(bool isActive)
    {
        if (AllBuildingsTab is { } tab)
        {
            tab.CraftData.ShowOnlyFavourites = isActive;
            IsNeedShowFavourites = isActive;
        }
    }

    public void SetMergeMode(bool isMergeModeActive)
    {
        IsMergeModeActive = isMergeModeActive;
        foreach (var tab in AllCraftDataWithBuildings)
            tab.CraftData.SetMergeMode(isMergeModeActive);

        // Returns to the last tab of this mode.
        string tabToSelect = _lastSelectedCraftTab;
        if (isMergeModeActive)
        {
            // The first time, merging starts in the current tab.
            string mergeTab = string.IsNullOrEmpty(_lastSelectedMergeTab)
                ? SelectedBuildingType
                : _lastSelectedMergeTab;
            tabToSelect = HasMerges(mergeTab) ? mergeTab : null;
        }

        if (string.IsNullOrEmpty(tabToSelect))
            SelectDefaultTab();
        else
            SelectedBuildingType = tabToSelect;
        UpdateBuildinDataCache();
    }

    /// <summary>
    /// Called when a merge has started. Selects the tab of all buildings if the last tab for merging has nothing left
    /// to merge.
    /// </summary>
    public void UpdateMergeMode()
    {
        bool isTabOfOneBuilding =
            !string.IsNullOrEmpty(_lastSelectedMergeTab) && _lastSelectedMergeTab != ALL_BUILDINGS;
        if (isTabOfOneBuilding && !HasMerges(_lastSelectedMergeTab))
            SelectedBuildingType = ALL_BUILDINGS;
        UpdateBuildinDataCache();
    }

    public void UpdateBuildinDataCache() => CacheSelectedTab(GetCraftBuildingData(SelectedBuildingType));

    /// <summary>
    /// Selects a recipe, and its tab and group. Returns false if the player does not have the recipe.
    /// </summary>
    /// <param name="targetResultId">The id of the recipe's template, despite the name.</param>
    public bool SelectTargetRecipe(string targetResultId)
    {
        foreach (var tab in AllNonZeroBuildings)
        {
            if (!tab.CraftData.GetRecipeData(targetResultId, out var recipe))
                continue;

            SetMergeMode(false);
            tab.CraftData.CurrentSelectedGroup.Value = recipe.recipeConfig.Types;
            cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, recipe);
            CacheSelectedTab(tab);
            return true;
        }
        return false;
    }

    /// <summary>
    /// Selects a recipe. If the player does not have it yet, selects the recipe whose mastery unlocks it.
    /// </summary>
    public void SelectRecipeLeadingTo(string recipe)
    {
        while (!string.IsNullOrEmpty(recipe))
        {
            if (SelectTargetRecipe(recipe))
                return;

            var unlockingStep = dynamicConfig.CraftRecipes.Find(step => step.UpgradeData?.NewRecipeId == recipe);
            recipe = unlockingStep?.TemplateId;
        }
    }

    /// <summary>Passes the tab to the craft screen.</summary>
    void CacheSelectedTab(TownHallBuilding tab) =>
        cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, tab);

    CraftData GetCraftData(string buildingType) =>
        buildingType == ALL_BUILDINGS ? AllBuildingsTab?.CraftData : AllCraftData.GetValueOrDefault(buildingType ?? "");

    bool HasMerges(string buildingType) => GetCraftData(buildingType)?.IsTabHaveAnyMergeRecipe ?? false;

    /// <returns>Whether a new tab was added for the building.</returns>
    bool UpdateTab(CityHouse house, bool hasRecipes)
    {
        var tab = GetCraftBuildingData(house.Type);
        if (!house.IsCraftAvailable)
        {
            AllCraftDataWithBuildings.Remove(tab);
            return false;
        }

        bool isNew = hasRecipes && tab == null;
        if (isNew)
            AllCraftDataWithBuildings.Add(new() { House = house, CraftData = GetOrCreateCraftData(house) });
        return isNew;
    }

    /// <summary>Creates the tab of all buildings, and again after each change of its recipes.</summary>
    void CreateFakeTab(bool isAddedNewBuildings, bool isNewRecipesCreated)
    {
        var old = AllBuildingsTab;
        bool isUpToDate = old != null && !isAddedNewBuildings && !isNewRecipesCreated;
        if (isUpToDate)
            return;

        AllCraftDataWithBuildings.Remove(old);
        var data = craftDataFactory.Create(ALL_BUILDINGS, RecipeTypes.None);
        data.UpdateRecipes(AllCraftDataWithBuildings.ConvertAll(tab => tab.CraftData));
        data.ShowOnlyFavourites = old?.CraftData.ShowOnlyFavourites ?? false;
        data.SetMergeMode(IsMergeModeActive);
        AllCraftDataWithBuildings.Insert(0, new AllBuildings { CraftData = data });
    }
}
