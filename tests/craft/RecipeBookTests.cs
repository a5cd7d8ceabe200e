/*
 * Drives the craft storage of a game client and checks the tabs, recipe lists, slot order and
 * manual switches that result. The tests run inside New.Run or Late.Run, change the state by calls
 * such as ChangeOnServer, StartCraft or FillSlots, and then read Storage, so the steps within a
 * test build on each other. Tabs and ListedRecipes are evaluated anew at each use and thus show
 * the state of that moment. CountingClock replaces the wall clock while one test counts how often
 * sorting reads the time.
 */
namespace Korvo.Tests.Craft;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Tabs, groups and lists of the craft screen, and the order of the slots.</summary>
public sealed class RecipeBookTests : CraftFixture
{
    /// <summary>
    /// Joins the ids in their displayed order, so comparing one string checks both which tabs exist
    /// and how they are sorted.
    /// </summary>
    string Tabs => string.Join(' ', Storage.FilteredCraftTabs.Select(tab => tab.BuildingId.Replace("house_", "")));

    IEnumerable<string> ListedRecipes => Storage.SelectedCraftData.GroupedItems.Select(item => item.ItemId);

    [Fact]
    public void A_new_building_adds_a_tab_which_alone_lists_its_locked_recipes() =>
        New.Run(() =>
        {
            Assert.Equal("none forge sawmill mine farm", Tabs);
            // The workshop doesn't exist yet, so its recipes must stay out of the list although
            // the player now has them.
            ChangeOnServer(turn => turn.Grant(ItemType.RECIPE.Of("make_bow_1"), ItemType.RECIPE.Of("make_bow_2")));
            Assert.DoesNotContain("make_bow_1", ListedRecipes);

            // The workshop is too small for the second bow.
            ChangeOnServer(turn => turn.Grant(ItemType.BUILD.Of("house_workshop")));
            Assert.Equal("none forge workshop sawmill mine farm", Tabs);
            Assert.Equal(
                "make_sword_1 make_mace_1 make_knife_1 make_shield_1 make_bow_1 make_plank make_ingot make_leather make_cloth",
                string.Join(' ', ListedRecipes)
            );

            // The list just checked lacks make_bow_2, yet it can be selected, and the workshop's
            // own tab then lists it first.
            Assert.True(Storage.SelectTargetRecipe("make_bow_2"));
            Storage.SelectedBuildingType = "house_workshop";
            Assert.Equal(["make_bow_2", "make_bow_1"], ListedRecipes);
            Assert.IsType<BuildingRequirementItem>(Storage.GetRecipeData("make_bow_2").MainRequirementItem);
        });

    [Fact]
    public void Favourites_are_saved_by_the_server_and_their_filter_survives_new_recipes() =>
        New.Run(() =>
        {
            SetFavourite("make_plank", true);
            SetFavourite("make_mace_1", true);
            // Sent twice on purpose: the second request must neither remove the favourite nor list
            // it twice.
            SetFavourite("make_mace_1", true);
            SetFavourite("make_plank", false);
            Storage.SetFavouriteMode(true);
            // This recipe is no favourite, so it would appear in the list if the grant reset the
            // filter.
            ChangeOnServer(turn => turn.Grant(ItemType.RECIPE.Of("make_axe_1")));
            Assert.Equal(["make_mace_1"], ListedRecipes);

            void SetFavourite(string recipe, bool isFavourite) =>
                _pair.SendRequest(
                    RemoteEventName.craft_favorite_mode,
                    new AddToFavouriteRequest { craftId = recipe, Mode = isFavourite ? 1 : 0 }
                );
        });

    [Fact]
    public void Merge_mode_lists_possible_merges_and_remembers_its_own_tab() =>
        New.Run(() =>
        {
            ChangeOnServer(turn =>
                turn.Grant(ItemType.TECH.Of("tech_merge"), ItemType.ITEM.Of("wpn_axe_warrior_01_uncommon"))
            );
            // Merge mode has no tab for the mine, so switching must fall back to "none" and still
            // remember the mine for the way back.
            Storage.SelectedBuildingType = "house_mine";
            Storage.SetMergeMode(true);
            Assert.Equal("none forge", Tabs);
            Assert.Equal("none", Storage.SelectedBuildingType);
            Assert.Equal(["merge_wpn_axe_warrior_01_rare"], ListedRecipes);

            Storage.SelectedBuildingType = "house_forge";
            Storage.SetMergeMode(false);
            Assert.Equal("house_mine", Storage.SelectedBuildingType);
            Storage.SetMergeMode(true);
            Assert.Equal("house_forge", Storage.SelectedBuildingType);
            // The tabs are "none forge", so the forge has index 1.
            Assert.Equal(1, Storage.SelectedTabIndex);

            // Without axes, the forge has no merges and no tab.
            RemoveGear("wpn_axe");
            // The selected forge tab disappears with its last merge, so the selection must move to
            // a tab that still exists.
            Storage.UpdateMergeMode();
            Assert.Equal("none", Storage.SelectedBuildingType);
        });

    [Fact]
    public void Craft_slots_are_sorted_by_end_time_and_reading_them_allocates_nothing() =>
        New.Run(() =>
        {
            // The sword starts first but ends last, so the expected order cannot come from the
            // order of starting. The free slot has no craftItem and comes last.
            StartCraft("make_sword_1");
            StartCraft("make_plank");
            Assert.Equal(
                ["make_plank", "make_sword_1", null],
                Storage.AllCraftSlots.Select(slot => slot.craftItem?.ItemId)
            );

            ChangeOnServer(turn => turn.Grant(ItemType.MODIFIER.Of("haste_1")));
            var slot = Storage.AllActiveCrafts[0];
            // The first call lets one-time work, such as compiling the methods, allocate before
            // the measurement starts.
            ReadSlots();
            long before = GC.GetAllocatedBytesForCurrentThread();
            ReadSlots();
            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

            void ReadSlots() =>
                _ = (slot.ElapsedSeconds, slot.GetCurrentProgress(), slot.IsCanTakeResult, slot.IsInterrupted);
        });

    [Fact]
    public void Sorting_reads_the_time_of_each_slot_only_once() =>
        Late.Run(() =>
        {
            // If each comparison read the time, ten times as many slots would need far more than ten times the reads.
            FillSlots(20, "make_plank");
            // With one read per slot, the counts are 2 and 20, and 10 * 2 = 20.
            Assert.Equal(10 * CountClockReads(slots: 2), CountClockReads(slots: 20));

            int CountClockReads(int slots)
            {
                var wallClock = Clock.WallClock;
                var countingClock = new CountingClock(wallClock);
                Clock.WallClock = countingClock;
                CraftSlot.Sort(Storage.AllActiveCrafts.Take(slots));
                // Must be restored before the next call, which would otherwise wrap this counter
                // instead of the real clock.
                Clock.WallClock = wallClock;
                return countingClock.Reads;
            }
        });

    [Fact]
    public void Manual_craft_switches_are_saved_locally_and_damaged_lines_are_ignored() =>
        New.Run(() =>
        {
            Storage.GetRecipeData("make_sword_1").ManualCraftCheckboxClick();
            string file = Path.Combine(Folders.Data, "ManualCraftData", "Checkboxes.txt");
            File.AppendAllText(file, "\nnonsense\nmake_plank 1\n");
            var switches = new ManualCraftCheckboxesStorage();
            switches.LoadData();
            // Each call passes the opposite of the expected answer, so the answer must come from
            // the loaded file and not from the argument.
            Assert.False(switches.CheckOrAddRecipe("make_sword_1", true));
            Assert.True(switches.CheckOrAddRecipe("make_mace_1", false));

            // Code that has the old file open can still read all of it, because the new one is written separately.
            using var old = new StreamReader(
                new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete)
            );
            // The reader shares the file for deletion too, so that it can be replaced while open.
            // Afterwards the reader still sees the old content, and the path leads to the new one.
            switches.SaveData();
            Assert.Contains("nonsense", old.ReadToEnd());
            Assert.DoesNotContain("nonsense", File.ReadAllText(file));
        });

    /// <summary>
    /// Passes the real time on and counts the reads. The base class's GetLocalNow also calls
    /// GetUtcNow, so it would be counted too.
    /// </summary>
    sealed class CountingClock(TimeProvider wallClock) : TimeProvider
    {
        public int Reads;

        public override DateTimeOffset GetUtcNow()
        {
            Reads++;
            return wallClock.GetUtcNow();
        }
    }
}
