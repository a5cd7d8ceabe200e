namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// Marks the recipes that the player has neither viewed nor crafted. The viewed recipes are stored on this device, in
/// one file for all accounts.
/// </summary>
public sealed class NewRecipeNotificationSource : NotificationSource
{
    readonly CraftStorage _craftStorage;

    /// <summary>
    /// The recipes that were ever marked, by the id of their template: false while they are marked, and true once the
    /// player has viewed or crafted them.
    /// </summary>
    readonly OrderedDictionary<string, bool> _viewed = [];
    bool _isLoaded;
    bool _isSaved = true;

    public NewRecipeNotificationSource(CraftStorage craftStorage)
    {
        _craftStorage = craftStorage;
        craftStorage.OnRecipesUpdated += OnRecipesUpdated;
    }

    static string FilePath => Path.Combine(Folders.Data, "Notifications", "Recipes.txt");

    public override void Dispose()
    {
        _craftStorage.OnRecipesUpdated -= OnRecipesUpdated;
        SaveViewedRecipes();
    }

    public override void RecreateNotification()
    {
        if (!_isLoaded)
            ReadViewed();
        _notifications.Clear();
        foreach (var (id, isViewed) in _viewed)
        {
            if (isViewed || _craftStorage.GetRecipeData(id)?.recipeConfig is not { } recipe)
                continue;

            // The building's tab, the group and the recipe itself show the badge.
            var badge = Create(NotificationBadgeType.NEW_RECIPE, $"{recipe.HouseType};{recipe.Types};{id}");
            badge.ClientPayload = id;
            _notifications.Add(badge);
        }
    }

    public override bool UnmarkNotification(NotificationBadgeData record)
    {
        bool isRemoved = base.UnmarkNotification(record);

        // Only the badges of this source have a payload.
        if (record.ClientPayload is { } id && _viewed.TryGetValue(id, out bool isViewed) && !isViewed)
        {
            _viewed[id] = true;
            _isSaved = false;
        }
        return isRemoved;
    }

    [Unused]
    public override void LoadNotifications()
    {
        ReadViewed();
        RecreateNotification();
    }

    /// <summary>Saves in the next frame, because the player often views many recipes at once.</summary>
    public override void SaveNotifications()
    {
        if (!_isSaved)
            Clock.NextFrame(SaveViewedRecipes);
    }

    void SaveViewedRecipes()
    {
        if (_isSaved)
            return;
        _isSaved = true;

        const string byteOrderMark = "\uFEFF"; // Tells editors that this is UTF-8. Reading the file removes it.
        var viewedIds = _viewed.Where(recipe => recipe.Value).Select(recipe => recipe.Key + "\n");
        FileTools.SaveFileString(FilePath, byteOrderMark + string.Concat(viewedIds));
    }

    void ReadViewed()
    {
        _isLoaded = true;
        string[] ids = SafeFile.Read(FilePath, text => text.Split('\n', StringSplitOptions.RemoveEmptyEntries));
        foreach (string id in ids ?? [])
            _viewed[id] = true;
    }

    void OnRecipesUpdated()
    {
        if (!_isLoaded)
            ReadViewed();

        bool isChanged = false;
        var openTabs = _craftStorage.AllCraftDataWithBuildings.Where(tab => tab.House is { IsCraftAvailable: true });
        foreach (var tab in openTabs)
        foreach (var (id, recipe) in tab.CraftData.CraftItems)
            if (recipe.RecipeType != RecipeTypes.Merge)
                isChanged |= UpdateRecipe(id, recipe);

        if (isChanged)
            RecreateNotification();
        ExecuteUpdate();
    }

    /// <returns>True if the notification of the recipe must appear or disappear.</returns>
    bool UpdateRecipe(string id, CraftItem recipe)
    {
        bool isCrafted = recipe.RecipeUpgradesData.CurrentProgress != 0;
        bool isKnown = _viewed.TryGetValue(id, out bool isViewed);

        bool mustAppear = !isKnown && !isCrafted && !recipe.IsRequirementContainsRecipeLock;
        if (mustAppear)
            _viewed[id] = false;

        // The player does not need to view a recipe that he has already crafted. Saving this can wait until he views
        // another one, because the crafts are also counted on the server.
        bool mustDisappear = isKnown && !isViewed && isCrafted;
        if (mustDisappear)
        {
            _viewed[id] = true;
            _isSaved = false;
        }
        return mustAppear || mustDisappear;
    }
}
