/*
 * Creates inventories of 2,000 and 20,000 items from the real tables and times the storage that
 * holds them. Separate players serve the separate cases: fresh ones for first updates, one for
 * repeated updates and single changes, and one for the large inventory. All cases run within one
 * comparison, so those on the same storage share its contents.
 */
namespace Korvo.Bench;

using Korvo.ContentBuilder.Tables;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;

/// <summary>Measures the inventory of a late-game player: full updates, changes of one item, and the tabs.</summary>
static class InventoryBench
{
    public static void Run()
    {
        using var game = new Engine.Game();
        var tables = TablesStep.BuildTables(ContentBuilder.Program.FindContentFolder()).Game;
        // Item i takes entry i × 7 of the gear table, wrapping at its end, so neighbouring items
        // differ. Item 0 is plain, item 4 is the first with a customization, and item 10 the first
        // locked one.
        var few = CreateItems(tables.Config, 2000);
        var many = CreateItems(tables.Config, 20_000);
        // A first update is possible only once per storage, so each run takes a new one. Dequeue
        // throws when none are left, so raising the 40 runs below requires more players here.
        var newcomers = new Queue<ArtifactsStorage>(
            Enumerable.Range(0, 50).Select(_ => PlayerUpdateBench.CreatePlayer(tables).ArtifactsStorage)
        );
        // Kept apart so that the 20,000 items do not replace the 2,000 that the other cases work
        // on.
        var large = PlayerUpdateBench.CreatePlayer(tables).ArtifactsStorage;
        var player = PlayerUpdateBench.CreatePlayer(tables);
        var storage = player.ArtifactsStorage;
        // One object serves all changes, and ChangeCount sets its count before each use.
        var change = new InventoryItemDto
        {
            Id = "new",
            TemplateId = few[0].TemplateId,
            Count = -1,
            Status = ItemStatus.NORMAL,
        };

        Measure.Compare(
            40,
            ("the first update, 2,000 items", () => newcomers.Dequeue().UpdateInventory(few, [])),
            ("another update, 2,000 items", () => storage.UpdateInventory(few, [])),
            ("another update, 20,000 items", () => large.UpdateInventory(many, [])),
            ("an item is added and removed", GainAndSpend),
            ("the tabs of 2,000 items", storage.RecalculateInventoryCategories)
        );
        Console.WriteLine($"  {storage.AllItems.Count} and {large.AllItems.Count} entries");

        // The two changes cancel out, so every run starts from the same inventory.
        void GainAndSpend()
        {
            ChangeCount(1);
            ChangeCount(-1);
        }

        // The count is a difference: 1 adds the item and -1 takes it away. Currencies and spells
        // are passed to the storage again after each change, so their cost is included.
        void ChangeCount(long count)
        {
            change.Count = count;
            storage.IncrementalChangeItem([change]);
            storage.UpdateCurrencies(player.PlayerCurrencies.AllResources);
            storage.UpdateSpells(player.SpellsStorage.Spells);
        }
    }

    /// <summary>Every fifth item has a dye, and a rune too if it is a weapon. Such items do not stack.</summary>
    static List<InventoryItemDto> CreateItems(DynamicConfig config, int count) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(i => (Index: i, Gear: config.ItemArtifacts[i * 7 % config.ItemArtifacts.Count]))
                .Select(x => new InventoryItemDto
                {
                    Id = $"{x.Index:x32}",
                    TemplateId = x.Gear.ID,
                    Count = 1,
                    Status = ItemStatus.NORMAL,
                    Locked = x.Index % 11 == 10,
                    Customization = x.Index % 5 < 4 ? new() : LatePlayer.CreateCustomization(config, x.Gear),
                }),
        ];
}
