/*
 * Feeds the player's storage with complete states, through SetInventory or
 * Storage.UpdateInventory, and with lists of changes, through MakenIventoryChanges, then compares
 * its stacks with a short text. A record is written as a word such as "s:stone:5:locked": id,
 * kind, then count and properties. The expected texts name a stack by its kind, or by the item's
 * id if it is stored under its own, in alphabetical order. Several tests also hold a reference to
 * an item across updates, because its identity is part of what they check. Errors reflects the
 * log, so a test that clears _pair.Log sees only what comes later.
 */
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
        // Empty entries are kept, so a row that ends in "| " has a last step without items, which
        // must empty the storage.
        foreach (string step in steps.Split('|', StringSplitOptions.TrimEntries))
            if (step.StartsWith('+'))
                ApplyChanges(step[1..]);
            else
                SetInventory(step);
        // Only the final stacks are compared. The steps before them just prepare a state:
        // "s:stone:5 | + s:stone:-5 | s:stone:4" checks that a stack that has run out can be
        // filled again.
        Assert.Equal(expected, DescribeStacks());
        Assert.Empty(Errors);
    }

    /// <summary>Updates the inventory, and checks its stacks and that this item has not got a new object.</summary>
    void UpdateAndAssertSame(ItemBase item, string newInventory, string newStacks)
    {
        // Read before the update, so that the lookup at the end uses the id that the item had
        // until then.
        string uid = item.Uid;
        SetInventory(newInventory);
        Assert.Equal(newStacks, DescribeStacks());
        // Compares references. A new object with equal values would fail here.
        Assert.Same(item, Storage.GetItemByUid(uid));
    }

    /// <summary>Equal items share a stack. An item with a rune is stored under its own id, which is "a" here.</summary>
    [Fact]
    public void A_single_sword_keeps_its_object_when_it_moves_to_another_stack()
    {
        SetInventory("a:sword");
        var sword = Storage.GetItemByUid("a");

        // Each call starts from the state that the last one left, so the sword goes from plain to
        // locked, to its own id, and back to plain.
        UpdateAndAssertSame(sword, "a:sword:locked", newStacks: "sword_locked=1");
        Assert.False(sword.IsStoredAsUID);

        // The lock disappears in the same update that adds the rune, so the sword moves straight
        // from the locked stack to its own id.
        UpdateAndAssertSame(sword, "a:sword:rune", newStacks: "a=1");
        Assert.True(sword.IsStoredAsUID);
        Assert.True(sword.IsHaveRune);

        UpdateAndAssertSame(sword, "a:sword", newStacks: "sword=1");
        Assert.False(sword.IsStoredAsUID);
        // The object is reused, so what it knew about the rune has to be cleared as well.
        Assert.False(sword.IsHaveRune);
    }

    [Fact]
    public void A_stack_keeps_its_object_when_it_is_locked_and_grows()
    {
        // The count (3 to 5) and the lock change in one update, so the stack can be recognised
        // neither by its amount nor by its old properties.
        SetInventory("s:stone:3");
        var stones = Storage.GetItemByUid("s");

        UpdateAndAssertSame(stones, "s:stone:5:locked", newStacks: "stone_locked=5");
        Assert.True(stones.IsLocked);
    }

    [Fact]
    public void A_stack_keeps_its_object_when_one_of_its_items_leaves()
    {
        // Both bows are equal and share one stack, so the object found with the id "b" stands for
        // c as well.
        SetInventory("b:bow c:bow");
        var bows = Storage.GetItemByUid("b");

        // With a rune, c no longer equals b.
        UpdateAndAssertSame(bows, "b:bow c:bow:rune", newStacks: "bow=1 c=1");
        // The rune belongs to c alone. The object that stays with b must not take it over.
        Assert.False(bows.IsHaveRune);
        Assert.True(Storage.GetItemByUid("c").IsStoredAsUID);
    }

    [Fact]
    public void Several_stacks_that_change_in_one_update_keep_their_objects()
    {
        // Combines the moves of the tests above. Each object has to follow its own items, though
        // three stacks change places at once.
        SetInventory("a:sword b:bow c:bow s:stone:3");
        var sword = Storage.GetItemByUid("a");
        var bows = Storage.GetItemByUid("b");
        var stones = Storage.GetItemByUid("s");

        // The sword and the stones are locked, and one of the bows gets a rune.
        SetInventory("a:sword:locked b:bow c:bow:rune s:stone:5:locked");
        Assert.Equal("bow=1 c=1 stone_locked=5 sword_locked=1", DescribeStacks());
        Assert.Same(sword, Storage.GetItemByUid("a"));
        // The id "b" still leads to the old stack of bows, while c has left it for an entry of its
        // own.
        Assert.Same(bows, Storage.GetItemByUid("b"));
        Assert.Same(stones, Storage.GetItemByUid("s"));
        Assert.True(stones.IsLocked);
        Assert.False(bows.IsHaveRune);
        Assert.True(Storage.GetItemByUid("c").IsStoredAsUID);
    }

    [Fact]
    public void Items_joining_a_stack_are_appended_so_that_its_first_id_stays_the_same()
    {
        // The four swords start in four places: one is worn, one is in the locked stack, one in
        // the plain stack, and one is stored under its own id.
        SetInventory("worn:sword:worn locked:sword:locked plain:sword ember:sword:rune");
        var stack = Storage.GetArtifactByUID("plain");

        // Now, all four are equal. Those from other stacks come before the one that was worn.
        SetInventory("worn:sword locked:sword plain:sword ember:sword");
        Assert.Same(stack, Storage.GetArtifactByUID("plain"));
        // The update lists "worn" first, but "plain" was in this stack already and keeps the first
        // place.
        Assert.Equal(["plain", "locked", "ember", "worn"], stack.GetId());
    }

    [Theory]
    [InlineData("old:sword")]
    [InlineData("old:sword old2:sword old3:sword")]
    public void New_items_do_not_take_over_the_object_of_those_that_are_gone(string oldSwords)
    {
        // The second row starts with three swords, so its count falls from 3 to 1. In the first
        // row the count stays at 1, and only the id shows that the sword is another one.
        SetInventory(oldSwords);
        var oldSword = Storage.GetItemByUid("old");
        // Without this check, a failed lookup would go unnoticed, because null is also not the
        // same as the new sword.
        Assert.NotNull(oldSword);

        SetInventory("new:sword");
        var newSword = Storage.GetItemByUid("new");
        Assert.NotNull(newSword);
        Assert.Equal("sword=1", DescribeStacks());

        // Views may still show the old sword. They must not mistake the new one for it.
        Assert.NotSame(oldSword, newSword);
    }

    [Fact]
    public void Unknown_swords_and_catalysts_are_logged_and_left_out()
    {
        SetInventory("a:nosword b:sword c:nocatalyst e:sword");
        // Looks for a complete message among all errors, so other errors would not matter here.
        Assert.Contains("Can not add item to inventory lost_sword id: a", Errors);
        Assert.Contains("Config for catalyst lost_catalyst not found", Errors);
        Assert.Equal("sword=2", DescribeStacks());
    }

    [Fact]
    public void Unknown_items_do_not_affect_known_ones()
    {
        SetInventory("a:nosword b:sword c:nocatalyst d:nostone:4 e:sword");
        // Unlike the sword and the catalyst, an unknown stone gets a stack, here with all 4 of its
        // pieces.
        Assert.Equal("nostone=4 sword=2", DescribeStacks());

        // The unknown sword is gone, but not the other unknown items.
        SetInventory("b:sword c:nocatalyst d:nostone:4 e:sword");
        Assert.Equal("nostone=4 sword=2", DescribeStacks());
        // Only the two swords are counted. The stones have a stack, but do not add to this number.
        Assert.Equal(2, Storage.ItemsCount);
    }

    [Fact]
    public void An_unknown_stone_is_listed_in_an_extra_tab_with_its_id_as_its_name()
    {
        SetInventory("d:nostone:4 e:sword");
        Assert.Equal("nostone=4 sword=1", DescribeStacks());
        // Assert.Single returns the element it finds, so this also checks that the extra tab has
        // exactly one tab inside.
        var subTab = Assert.Single(Storage.GetMainCategory("exception_main_category").SubCategories);
        Assert.Equal(GetId("nostone"), Assert.Single(subTab.Items).ItemNameLocalized);
    }

    [Theory]
    [InlineData("nosword")]
    [InlineData("nocatalyst")]
    public void An_unknown_item_is_logged_only_when_it_appears_and_when_it_is_gone(string unknown)
    {
        SetInventory($"a:{unknown} b:sword");
        Assert.Contains($"Can not add item to inventory {GetId(unknown)} id: a", Errors);

        // From here on, Errors holds only what the next update logs.
        _pair.Log.Clear();
        // The same unknown record arrives with each complete state, and must not repeat its error
        // each time.
        SetInventory($"a:{unknown} b:sword");
        Assert.Empty(Errors);

        SetInventory("b:sword");
        // The item was left out of the storage, so its removal has nothing to remove and is
        // reported as an error.
        Assert.Equal([$"Can not remove item from inventory {GetId(unknown)} id: a"], Errors);
        Assert.Single(_pair.Log, line => line.Contains(GetId(unknown))); // Only the error, and no ordinary removal.

        _pair.Log.Clear();
        // After the removal has been logged once, the unknown item must be forgotten.
        SetInventory("b:sword");
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_unknown_stone_is_logged_only_when_it_appears()
    {
        var unknownStones = ParseRecords("d:nostone:4");
        Storage.UpdateInventory(unknownStones, deck: null);
        // The stone is kept, so the missing row in the table is the only error. There is none
        // about an item that can not be added.
        Assert.Equal(["Config for craft booster lost_stone not found"], Errors);

        _pair.Log.Clear();
        Storage.UpdateInventory(unknownStones, deck: null);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_item_without_an_id_is_logged_and_left_out()
    {
        var itemWithoutId = new InventoryItemDto { Status = ItemStatus.NORMAL };
        Storage.UpdateInventory([.. ParseRecords("b:sword e:sword"), itemWithoutId], null);
        // Both the template and the id are missing, which leaves two spaces in the middle and one
        // at the end.
        Assert.Equal(["Can not add item to inventory  id: "], Errors);
        Assert.Equal("sword=2", DescribeStacks());
    }

    [Fact]
    public void The_number_of_items_only_includes_gear_and_runes()
    {
        SetInventory("b:sword c:catalyst d:stone:4 e:rune");
        Assert.Equal(2, Storage.ItemsCount);
    }

    [Theory]
    [InlineData("a:sword:0", "Can not process incremental change. Because diff count == 0.")]
    [InlineData("x:bow:-1", "Can not process incremental change. Item not exist in inventory and diff is negative.")]
    [InlineData("r:sword:rune", "Error when add new item. Item with runes can not stack")]
    [InlineData("a:sword", "Can not add item to inventory")] // It is already there.
    public void An_invalid_inventory_change_is_logged_and_changes_nothing(string change, string error)
    {
        // There is one sword in a shared stack and one under its own id, so that changes can clash
        // with either kind of entry.
        SetInventory("a:sword r:sword:rune");
        ApplyChanges(change);
        // There must be exactly one error. Only its beginning is compared, because details such as
        // ids can follow.
        Assert.StartsWith(error, Assert.Single(Errors));
        Assert.Equal("r=1 sword=1", DescribeStacks());
        Assert.Equal(2, Storage.ItemsCount);
    }

    /// <summary>
    /// Plays a random sequence against a simple model of the server, and compares totals after each
    /// step. A fixed seed repeats the same sequence, so a failure can be reproduced.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void After_any_sequence_of_updates_the_counts_match_the_server(int seed)
    {
        // These come one at a time. Each gain makes a new record, with the number of the step as
        // its id.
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
        // These come in amounts. There is at most one record for each, and its id equals its kind,
        // which Gain and Spend rely on.
        string[] amounts = ["stone", "scroll", "dye"];
        var random = new Random(seed);
        // The model. Its records are changed in place, so the storage only gets copies of them.
        var server = new List<InventoryItemDto>();
        SetInventory("");
        for (int step = 0; step < 1500; step++)
        {
            // While the model is empty this is null, and the cases that need a record end in
            // ChangeRandomly, which then does nothing.
            var some = server.Count == 0 ? null : server[random.Next(server.Count)];
            string kind = amounts[random.Next(amounts.Length)];
            // Two of the seven numbers mean spending, but only from a free record with something
            // left. Otherwise they fall through to ChangeRandomly, like 4 to 6.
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
            // About a quarter of the gains and losses are sent as a complete state instead.
            // Nothing is lost by this, because the model already contains them. A null means that
            // no list of changes can express the step.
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
            // Counting records is enough, because each record of gear or a rune has a count of 1.
            Assert.Equal(free.Count(x => x.Types is ItemType.ITEM or ItemType.RUNE), Storage.ItemsCount);
            Assert.Equal(free.Count(x => x.Types == ItemType.SKIN), Storage.GetSkinCount(GetId("skin")));
            Assert.Equal(
                free.Count(x => x.Customization.Rune != null),
                stacks.Where(x => x.IsHaveRune).Sum(x => x.ItemCount)
            );
            // The model knows only two states, so whatever is not free is equipped.
            Assert.Equal(server.Count - free.Count, Storage.EquippedItems.Count);
        }
        Assert.Empty(Errors);

        // Updates the model and returns the difference for the client: with 2 stones and a gain of
        // 3, the record has 5 and the change 3.
        InventoryItemDto Gain(InventoryItemDto record, long count)
        {
            if (server.Contains(record))
                record.Count += count;
            else
                server.Add(record = Copy(record, count));
            return Copy(record, count);
        }

        // The counterpart of Gain: with 5 stones and 2 spent, the record keeps 3 and the change is
        // -2. A single item that is spent leaves the model at once.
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
            // The model is still empty, so there is nothing to change.
            if (record == null)
                return null;
            // A record that fits no branch, such as stones when the number is 2, stays as it is.
            // The client then gets a complete state without news, which must change nothing.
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
            // The copies share the object with the customization. This works because
            // ChangeRandomly replaces that object instead of editing it.
            var copy = InventoryItemDto.CloneWithoutCustomization(record);
            copy.Count = count;
            copy.Customization = record.Customization;
            return copy;
        }

        // Adds up the counts for each template and lock, since equal templates can be spread over
        // several entries. Zeros are dropped, because a record that is used up may remain on one
        // side only. Sorting makes the order of both sides irrelevant.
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
        // The player may own some wood already, so the checks below are relative to this amount.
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
        // The list is new, but it holds the same records as reward and bombs. So the last checks
        // would notice if the storage wrote to them.
        helper.MakenIventoryChanges([.. reward, bombs]);

        List<InventoryItemDto> spent =
        [
            .. ParseRecords("s:stone:1 w:wood:-2"), // A count that is already negative stays the same.
            InventoryItemDto.CloneWithoutCustomization(bombs),
        ];
        // This changes the records themselves: the stone becomes -1 and the bombs -3. Hence the
        // clone above, as the count of the original is checked later.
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
    public void A_spell_that_was_used_up_at_the_sign_in_is_reported_when_the_player_gets_more()
    {
        var spells = _pair.GetService<SpellStorage>();
        spells.UpdateData([], CreateRecord(count: 0));
        Assert.Null(spells.GetSpellById("spell_storm_01"));

        // The whole log is compared below, so nothing from the first update may remain in it.
        _pair.Log.Clear();
        spells.IncrementalChangeSpell(CreateRecord(count: 2));
        Assert.Equal(["PLAYER_STATE GENERAL SpellChange|spell_storm_01;2;"], _pair.Log);

        static List<InventoryItemDto> CreateRecord(int count) =>
            [
                new()
                {
                    Types = ItemType.COIN,
                    Subtypes = ItemType.SPELL,
                    TemplateId = "spell_storm_01",
                    Count = count,
                },
            ];
    }

    [Fact]
    public void Gained_lost_and_equipped_items_are_reported()
    {
        SetInventory("a:sword:rune b:bow c:shield:worn");
        _services.Start();
        _pair.Log.Clear();
        // One update covers all four cases: a is put on, c is taken off, d is new and b is gone.
        SetInventory("a:sword:rune:worn c:shield d:hat", [new() { TemplateId = "hero_5", EquippedArtifacts = ["a"] }]);

        // The order counts too. Items taken off and gained are reported before those put on and
        // lost.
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
        // The quotes make sure that a value is not just found inside a longer one.
        Assert.All(
            ["hero_5", "MAIN_HAND", "Common", GetId("rune"), "none"], // The sword has no enchantment.
            value => Assert.Contains($"\"{value}\"", equipped)
        );
    }

    /// <summary>
    /// Counts are differences here, so a word without one adds a single item. In "b:sword:-1", the
    /// rune of b is not repeated, and b is still found by its id.
    /// </summary>
    void ApplyChanges(string words) => _pair.GetService<ItemHelper>().MakenIventoryChanges(ParseRecords(words));
}
