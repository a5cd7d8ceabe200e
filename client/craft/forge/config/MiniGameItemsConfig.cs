namespace Korvo.MiniGame;

using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>
/// Which piece stands for which item at the forge, and how each thing that can be made there is forged.
/// </summary>
public sealed class MiniGameItemsConfig
{
    public List<MiniGameMainItemConfig> MainItems = [];
    public List<MiniGameItemConfig> Items = [];

    /// <summary>For pieces that have no sound of their own.</summary>
    public MiniGameItemSoundEvent[] DefaultSounds = [];

    /// <summary>All that a recipe needs at the forge; false if anything has no piece.</summary>
    public bool TryGetItemsData(CraftItem craft, out ConfigResultItemsData result)
    {
        result = null;
        if (!TryGetItemData(craft.MainItemResult, isMain: false, out var main))
            return false;
        var items = new List<ConfigResultItemData>();
        // A single thing is not melted down first: it is what the smith begins with.
        if (craft.PriceItems is [_, _, ..] or [{ ItemCount: > 1 }])
            foreach (var price in craft.PriceItems)
                if (TryGetItemData(price, isMain: false, out var item))
                    items.Add(item);
                else
                    return false;
        float mastery = craft.RecipeUpgradesData.CurrentProgress;
        var states = (main.Item as MiniGameMainItemConfig)?.StatesByCraftProgress.Find(entry =>
            entry.ProgressBorderValue <= mastery
        );
        result = new()
        {
            Items = items,
            MainItem = main,
            StatesTemplateId = states?.StatesTemplate,
        };
        return true;
    }

    /// <param name="isMain">Looks only among the things that can be made.</param>
    public bool TryGetItemData(ItemBase item, bool isMain, out ConfigResultItemData result)
    {
        string id = item.BaseId;
        var config =
            (isMain ? null : Items.Find(entry => entry.BaseId == id)) ?? MainItems.Find(entry => entry.BaseId == id);
        result = new() { Item = config, Count = item.ItemCount };
        if (config == null)
            VantorLog.LogError(LogCategory.UI, $"Minigame item {id} not found!");
        return config != null;
    }
}
