namespace Korvo.MiniGame;

using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>The models for all items at the forge, and the settings for the items that can be made there.</summary>
public sealed class MiniGameItemsConfig
{
    public List<MiniGameMainItemConfig> MainItems = [];
    public List<MiniGameItemConfig> Items = [];

    /// <summary>The sounds for items that have no sounds in their own config.</summary>
    public MiniGameItemSoundEvent[] DefaultSounds = [];

    /// <summary>Collects the items for a recipe at the forge. Returns false if an item has no config.</summary>
    public bool TryGetItemsData(CraftItem craft, out ConfigResultItemsData result)
    {
        result = null;
        // No item is in both lists, so isMain makes no difference here.
        if (!TryGetItemData(craft.MainItemResult, isMain: false, out var main))
            return false;

        // A single ingredient is not melted down. Instead, the player starts with the main item.
        bool isMeltedDown = craft.PriceItems.Count > 1 || craft.PriceItems.Exists(price => price.ItemCount > 1);
        var items = new List<ConfigResultItemData>();
        if (isMeltedDown)
        {
            foreach (var price in craft.PriceItems)
            {
                if (!TryGetItemData(price, isMain: false, out var item))
                    return false;
                items.Add(item);
            }
        }

        // The first match is used, so entries for more crafts must come first.
        int craftCount = craft.RecipeUpgradesData.CurrentProgress;
        var states = (main.Item as MiniGameMainItemConfig)?.StatesByCraftProgress.Find(entry =>
            entry.ProgressBorderValue <= craftCount
        );
        result = new()
        {
            Items = items,
            MainItem = main,
            StatesTemplateId = states?.StatesTemplate,
        };
        return true;
    }

    /// <param name="isMain">If true, only searches the items that can be made at the forge.</param>
    public bool TryGetItemData(ItemBase item, bool isMain, out ConfigResultItemData result)
    {
        string id = item.BaseId;
        MiniGameItemConfig config = null;
        if (!isMain)
            config = Items.Find(entry => entry.BaseId == id);
        config ??= MainItems.Find(entry => entry.BaseId == id);

        result = new() { Item = config, Count = item.ItemCount };
        if (config == null)
            VantorLog.LogError(LogCategory.UI, $"Minigame item {id} not found!");
        return config != null;
    }
}
