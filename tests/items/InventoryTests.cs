namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Spells;

/// <summary>How the inventory groups the server's items, after complete states and after single changes.</summary>
public sealed class InventoryTests : ItemFixture
{
    /// <summary>
    /// The steps are separated by "|". One that begins with "+" is a list of changes, any other a complete state.
    /// </summary>
    [Theory]
    [InlineData("a:sword b:sword c:sword | a:sword b:sword:locked c:sword", "sword=2 sword_locked=1")]
    [InlineData("a:sword b:sword c:sword | a:sword b:sword:rune c:sword:dyed", "b=1 c=1 sword=1")]
    [InlineData("a:sword b:sword:rune | a:sword b:sword", "sword=2")]
    [InlineData("a:sword:locked:rune b:sword:hidden c:sword:worn", "a=1")] // Only a is in the storage.
    [InlineData("a:shield:painted b:shield | a:shield:painted b:shield c:shield", "a=1 shield=2")]
    [InlineData("a:shield:painted | a:shield:painted", "a=1")]
    [InlineData(
        "a:shield:painted | a:shield:painted | a:shield:painted:locked b:shield:locked | a:shield:painted:locked b:shield:locked",
        "a=1 shield_locked=1"
    )]
    // While it is locked, an item that was stored under its own id stays there.
    [InlineData("a:sword:locked:rune b:sword:locked | a:sword:locked b:sword:locked", "a=1 sword_locked=1")]
    [InlineData("a:sword:locked:rune b:sword | a:sword:locked b:sword | a:sword b:sword", "sword=2")]
    [InlineData("a:sword b:sword | a:bow b:sword", "bow=1 sword=1")]
    [InlineData("a:rune:3 b:catalyst:2 | a:rune:3 b:catalyst:2", "catalyst=2 rune=3")]
    [InlineData("s:stone:5 t:scroll:5 d:dye:5 p:pattern:5 | ", "")]
    [InlineData("s:stone:5 | + s:stone:-2 | s:stone:3", "stone=3")]
    [InlineData("s:stone:5 | + s:stone:-5 | s:stone:0 | + s:stone:2 | s:stone:2", "stone=2")]
    [InlineData("s:stone:5 | + s:stone:-5 | s:stone:4", "stone=4")]
    [InlineData("s:stone:5 | + own:stone:2 | s:stone:7", "stone=7")]
    [InlineData(
        "s:stone:5 d:dye:2 | s:stone:5:locked d:dye:2:locked | s:stone:4:locked d:dye:2",
        "dye=2 stone_locked=4"
    )]
    [InlineData("t:scroll:5:locked | + t:scroll:2", "scroll_locked=7")]
    [InlineData("p:pattern:2 | + p:pattern:3", "pattern=2")] // Patterns only change with a complete state.
    [InlineData("a:sword b:sword:rune | + b:sword:-1 c:sword d:sword:dyed", "d=1 sword=2")]
    public void Items_are_grouped_into_stacks_by_their_properties(string steps, string expected)
    {
        foreach (string step in steps.Split('|', StringSplitOptions.TrimEntries))
            if (step.StartsWith('+'))
                ApplyChanges(step[1..]);
            else
                SetInventory(step);
        Assert.Equal(expected, DescribeStacks());
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_item_keeps_its_object_when_its_whole_stack_moves()
    {
        SetInventory("a:sword b:bow c:bow s:stone:3");
        var sword = Storage.GetItem(GetId("sword"));
        var bows = Storage.GetItem(GetId("bow"));
        var stones = Storage.GetItem(GetId("stone"));

        // The sword and the stones move to the stacks of locked items. One bow gets a rune and leaves its stack.
        SetInventory("a:sword:locked b:bow c:bow:rune s:stone:5:locked");
        Assert.Equal([sword, bows, stones], new[] { "a", "b", "s" }.Select(Storage.GetItemByUid));
        Assert.True(stones.IsLocked);
        Assert.True(Storage.GetItem("c").IsStoredAsUID);
        Assert.False(bows.IsHaveRune);

        // With a rune, the sword is stored under its own id.
        SetInventory("a:sword:rune");
        Assert.Equal(sword, Storage.GetItem("a"));
        Assert.True(sword.IsStoredAsUID);
        Assert.True(sword.IsHaveRune);

        SetInventory("a:sword");
        Assert.Equal(sword, Storage.GetItem(GetId("sword")));
        Assert.False(sword.IsStoredAsUID);
        Assert.False(sword.IsHaveRune);
    }

    [Fact]
    public void Items_joining_a_stack_are_appended_so_that_its_first_id_stays_the_same()
    {
        SetInventory("worn:sword:worn locked:sword:locked plain:sword ember:sword:rune");
        var stack = Storage.GetArtifactByUID("plain");

        // Now, all four are equal. Those from other stacks come before the one that was worn.
        SetInventory("worn:sword locked:sword plain:sword ember:sword");
        Assert.Same(stack, Storage.GetArtifactByUID("plain"));
        Assert.Equal(["plain", "locked", "ember", "worn"], stack.GetId());
    }

    [Fact]
    public void A_stack_without_any_of_its_former_items_is_a_new_object()
    {
        SetInventory("a:sword b:sword");
        var stack = Storage.GetItem(GetId("sword"));
        SetInventory("e:sword");
        Assert.NotSame(stack, Storage.GetItem(GetId("sword")));
    }

    [Fact]
    public void Unknown_items_are_logged_and_do_not_affect_others()
    {
        SetInventory("a:nosword b:sword c:nocatalyst d:nostone:4 e:sword");
        Assert.Contains("Can not add item to inventory lost_sword id: a", Errors);
        Assert.Contains("Config for catalyst lost_catalyst not found", Errors);
        Assert.Equal("nostone=4 sword=2", DescribeStacks());
    }

    [Fact]
    public void An_unknown_stone_is_listed_in_an_extra_tab_with_its_id_as_its_name()
    {
        SetInventory("d:nostone:4");
        var subTab = Assert.Single(Storage.GetMainCategory("exception_main_category").SubCategories);
        Assert.Equal("lost_stone", Assert.Single(subTab.Items).ItemNameLocalized);
    }

    [Fact]
    public void An_unknown_item_is_logged_only_when_it_appears_and_when_it_is_gone()
    {
        const string Others = "b:sword c:nocatalyst d:nostone:4 e:sword";
        SetInventory("a:nosword " + Others);

        // The same state again. Only the item without an id is new.
        _pair.Log.Clear();
        var itemWithoutId = new InventoryItemDto { Status = ItemStatus.NORMAL };
        Storage.UpdateInventory([.. ParseRecords("a:nosword " + Others), itemWithoutId], null);
        Assert.Equal(["Can not add item to inventory  id: "], Errors);
        Assert.Equal("nostone=4 sword=2", DescribeStacks());

        _pair.Log.Clear();
        SetInventory(Others);
        SetInventory(Others);
        Assert.EndsWith(
            "Can not remove item from inventory lost_sword id: a",
            Assert.Single(_pair.Log, line => line.Contains("lost_sword"))
        );
        Assert.Equal(2, Storage.ItemsCount); // Only gear and runes are counted.
    }

    [Theory]
    [InlineData("a:sword:0", "Can not process incremental change. Because diff count == 0.")]
    [InlineData("x:bow:-1", "Can not process incremental change. Item not exist in inventory and diff is negative.")]
    [InlineData("r:sword:rune", "Error when add new item. Item with runes can not stack")]
    [InlineData("a:sword", "Can not add item to inventory")] // It is already there.
    public void An_invalid_inventory_change_is_logged_and_changes_nothing(string change, string error)
    {
        SetInventory("a:sword r:sword:rune");
        ApplyChanges(change);
        Assert.StartsWith(error, Assert.Single(Errors));
        Assert.Equal("r=1 sword=1", DescribeStacks());
        Assert.Equal(2, Storage.ItemsCount);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void After_any_sequence_of_updates_the_counts_match_the_server(int seed)
    {
        string[] pieces =
        [
            "sword",
            "sword:rune",
            "sword:dyed",
            "helmet:ench_ward_2",
            "shield",
            "shield:painted",
            "rune",
            "charm",
            "catalyst",
            "skin",
        ];
        string[] amounts = ["stone", "scroll", "dye"];
        var random = new Random(seed);
        var server = new List<InventoryItemDto>();
        SetInventory("");
        for (int step = 0; step < 1500; step++)
        {
            var some = server.Count == 0 ? null : server[random.Next(server.Count)];
            string kind = amounts[random.Next(amounts.Length)];
            var change = random.Next(7) switch
            {
                0 => Gain(ParseRecord($"{step}:{pieces[random.Next(pieces.Length)]}"), 1),
                1 => Gain(server.Find(record => record.Id == kind) ?? ParseRecord($"{kind}:{kind}"), random.Next(1, 4)),
                2 or 3 when some is { Count: > 0, Status: ItemStatus.NORMAL } => Spend(
                    some,
                    random.NextInt64(1, some.Count + 1)
                ),
                _ => ChangeRandomly(some),
            };
            if (change != null && random.Next(4) > 0)
                _pair.GetService<ItemHelper>().MakenIventoryChanges([change]);
            else
                Storage.UpdateInventory(server.ConvertAll(record => Copy(record, record.Count)), null);

            var free = server.FindAll(record => record.Status == ItemStatus.NORMAL);
            var stacks = Storage.AllItems.Values.OfType<ItemBaseStackable>().ToList();
            Assert.Equal(
                DescribeCounts(free.Select(x => (x.TemplateId, x.Locked, x.Count))),
                DescribeCounts(stacks.Select(x => (x.ItemId, x.IsLocked, x.ItemCount)))
            );
            Assert.Equal(free.Count(x => x.Types is ItemType.ITEM or ItemType.RUNE), Storage.ItemsCount);
            Assert.Equal(free.Count(x => x.Types == ItemType.SKIN), Storage.GetSkinCount(GetId("skin")));
            Assert.Equal(
                free.Count(x => x.Customization.Rune != null),
                stacks.Where(x => x.IsHaveRune).Sum(x => x.ItemCount)
            );
            Assert.Equal(server.Count - free.Count, Storage.EquippedItems.Count);
        }
        Assert.Empty(Errors);

        InventoryItemDto Gain(InventoryItemDto record, long count)
        {
            if (server.Contains(record))
                record.Count += count;
            else
                server.Add(record = Copy(record, count));
            return Copy(record, count);
        }

        InventoryItemDto Spend(InventoryItemDto record, long count)
        {
            // An item with a count of 0 may stay or be removed.
            if ((record.Count -= count) == 0 && (!amounts.Contains(record.Id) || random.Next(2) == 0))
                server.Remove(record);
            return Copy(record, -count);
        }

        // These changes only reach the client as complete states.
        InventoryItemDto ChangeRandomly(InventoryItemDto record)
        {
            int what = random.Next(3);
            if (record == null)
                return null;
            if (what == 0)
                record.Locked = !record.Locked;
            else if (what == 1 && record.TemplateId == GetId("sword"))
                record.Customization = ParseRecord(random.Next(2) == 0 ? "x:sword" : "x:sword:rune").Customization;
            else if (record.Types == ItemType.ITEM)
                record.Status = record.Status == ItemStatus.NORMAL ? ItemStatus.EQUIPPED : ItemStatus.NORMAL;
            return null;
        }

        static InventoryItemDto Copy(InventoryItemDto record, long count)
        {
            var copy = InventoryItemDto.CloneWithoutCustomization(record);
            copy.Count = count;
            copy.Customization = record.Customization;
            return copy;
        }

        static string DescribeCounts(IEnumerable<(string Id, bool IsLocked, long Count)> all) =>
            string.Join(
                ' ',
                all.AggregateBy(x => $"{x.Id} {x.IsLocked}", 0L, (sum, x) => sum + x.Count)
                    .Where(x => x.Value != 0)
                    .OrderBy(x => x.Key)
            );
    }

    [Fact]
    public void One_list_updates_items_currencies_and_spells_and_is_not_modified()
    {
        SetInventory("");
        long wood = Storage.GetItemCountByTemplate("wood");

        var bombs = new InventoryItemDto
        {
            Id = "b",
            Types = ItemType.COIN,
            Subtypes = ItemType.SPELL,
            TemplateId = "spell_bomb_01",
            Count = 3,
        };
        var helper = _pair.GetService<ItemHelper>();
        var reward = ParseRecords("s:stone:4 w:wood:7");
        helper.MakenIventoryChanges([.. reward, bombs]);

        List<InventoryItemDto> spent =
        [
            .. ParseRecords("s:stone:1 w:wood:-2"), // A count that is already negative stays the same.
            InventoryItemDto.CloneWithoutCustomization(bombs),
        ];
        helper.SetCountToNegative(spent);
        helper.MakenIventoryChanges(spent);

        Assert.Equal(4 - 1, Storage.GetItemCountByTemplate(GetId("stone")));
        Assert.Equal(wood + 7 - 2, Storage.GetItemCountByTemplate("wood"));
        Assert.Equal(0, Storage.GetItemCountByTemplate(bombs.TemplateId));
        Assert.Same(_pair.GetService<SpellStorage>().GetSpellById(bombs.TemplateId), Storage.GetItem(bombs.TemplateId));

        // The list itself.
        Assert.Equal(4, reward[0].Count);
        Assert.Equal(3, bombs.Count);
    }

    [Fact]
    public void Gained_lost_and_equipped_items_are_reported()
    {
        SetInventory("a:sword:rune b:bow c:shield:worn");
        _services.Start();
        _pair.Log.Clear();
        SetInventory("a:sword:rune:worn c:shield d:hat", [new() { TemplateId = "hero_5", EquippedArtifacts = ["a"] }]);

        Assert.Equal(
            [
                $"PLAYER_STATE GENERAL ItemStatusChange|{GetId("shield")};c;Unequipped;",
                $"PLAYER_STATE GENERAL AddItem|{GetId("hat")};d;",
                $"PLAYER_STATE GENERAL ItemStatusChange|{GetId("sword")};a;Equipped;",
                $"PLAYER_STATE GENERAL RemoveItem|{GetId("bow")};b;",
            ],
            _pair.Log.Where(line => line.StartsWith("PLAYER_STATE"))
        );

        string equipped = Assert.Single(_services.Calls, line => line.StartsWith("analytics hero_equip"));
        Assert.All(
            ["hero_5", "MAIN_HAND", "Common", GetId("rune"), "none"], // The sword has no enchantment.
            value => Assert.Contains($"\"{value}\"", equipped)
        );
    }

    void ApplyChanges(string words) => _pair.GetService<ItemHelper>().MakenIventoryChanges(ParseRecords(words));
}
