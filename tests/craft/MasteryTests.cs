/*
 * Checks on the local server what practice brings: bonuses for making one recipe often, and levels
 * for the master of a building. The tests put crafts or experience on the server with
 * ChangeOnServer, then read the client's objects, or ask through QueryServer where a value is
 * looked up in the server's tables. The tests of bonuses and master levels stop one point short of
 * the goal and let a real craft supply the rest, so the gain reaches the client in the normal way.
 * The displays are tested with plain totals, and the locks of a master on an entity without a
 * session.
 */
namespace Korvo.Tests.Craft;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using static Korvo.Game.DTO.RecipeUpgradeType;

/// <summary>What recipes and masters gain by practice.</summary>
public sealed class MasteryTests : CraftFixture
{
    /// <summary>
    /// The client receives the gains of each step as changes. If it counts one twice, the consistency check at the end
    /// fails.
    /// </summary>
    [Theory]
    [InlineData("make_axe_1", CraftTime), InlineData("make_axe_1", CraftCost), InlineData("make_axe_1", NewRecipe)]
    [
        InlineData("make_axe_1", RarityChance),
        InlineData("make_axe_1", GuaranteedRarity),
        InlineData("make_spear_1", SellCost)
    ]
    [InlineData("make_cloth", DoubleCraftChance), InlineData("make_cloth", ResultCount)]
    public void Completing_a_mastery_level_gives_its_promised_bonus(string template, RecipeUpgradeType kind) =>
        Middle.Run(() =>
        {
            var recipe = Storage.GetRecipeData(template);
            var step = recipe.RecipeUpgradesData.Upgrades.Find(step => step.Type == kind);
            // One craft is left to do, so a MaxProgress of 5 means an increase by 4. The value is
            // read between this and the craft, so that only the last craft can explain the
            // difference.
            ChangeOnServer(turn => turn.IncreaseCraftCount(template, step.MaxProgress - 1));
            double valueBefore = GetValue();
            CraftAndCollect(template);
            // The step and the recipe were fetched before the craft and are not looked up again,
            // so the client has to update these same objects.
            Assert.True(step.IsCompleted);
            Assert.True(GetValue() > valueBefore, $"{kind} is still {valueBefore}");

            // The higher, the better for the player.
            double GetValue() =>
                kind switch
                {
                    CraftTime => -recipe.CraftProgressNeed,
                    CraftCost => -recipe.PriceItems.Sum(item => item.ItemCount),
                    NewRecipe => Storage.IsHaveRecipe("make_axe_2", 1) ? 1 : 0,
                    GuaranteedRarity => (int)recipe.ItemRarity,
                    ResultCount => recipe.MainItemResult.ItemCount,
                    SellCost => recipe.MainItemResult.GetRequestCost(),
                    RarityChance => QueryServer(turn => turn.Content.Tables.RecipeSkills[recipe.Uid].RarityChance),
                    _ => QueryServer(turn => turn.Content.Tables.RecipeSkills[recipe.Uid].DoubleChance),
                };
        });

    [Fact]
    public void A_masters_new_level_speeds_up_running_crafts_but_needs_its_building_level() =>
        New.Run(() =>
        {
            var forge = _pair.GetService<PlayerHouses>().Forge;
            int efficiency = forge.Efficiency;
            // One point of experience is missing for level 2. Any craft that trains the smith
            // supplies it, here the sword.
            ChangeOnServer(turn =>
                turn.TrainMaster("house_forge", turn.Config.GetBuildingMaster("house_forge", 1).LevelUpExp - 1)
            );

            // Collecting the sword completes the level while the knife is being made.
            StartCraft("make_sword_1");
            // The uid is kept because OnlySlot means the knife once the sword has been taken.
            string sword = OnlySlot.CraftUid;
            // ElapsedSeconds is the time that is left, not the time that has passed, so waiting
            // for it finishes the craft.
            Wait(OnlySlot.ElapsedSeconds);
            StartCraft("make_knife_1");
            Controller.TakeItem(sword, isAutoTake: false, callback: null, ignoreFullInventory: false);
            _pair.Step(5);
            Assert.Equal(2, forge.MasterData.MasterLevel);
            // The knife was started at level 1, but must get the difference between the levels.
            // With speeds of 10 and 15, its efficiency would rise by 5.
            int gain = QueryServer(turn => GetMasterSpeed(turn, level: 2) - GetMasterSpeed(turn, level: 1));
            Assert.Equal(efficiency + gain, OnlySlot.craftItem.BuildingEfficiency);
            Assert.IsType<MasterLevelUpRewardData>(_pair.GetService<RewardModel>().CurrentReward);
            new Driver(_pair).WaitForIdle();

            // With any amount of experience, he only reaches the limit of his building.
            ChangeOnServer(turn => turn.TrainMaster("house_forge", 100_000));
            Wait(OnlySlot.ElapsedSeconds);
            CollectCraft();
            Assert.Equal(forge.MasterData.MasterMaxLevel, forge.MasterData.MasterLevel);
            // The building has to grow by one level before the master can go on, so a forge of
            // level 3 would ask for level 4.
            Assert.Equal(forge.Level.Value + 1, forge.MasterData.BuildingRequiredLevel);

            static int GetMasterSpeed(Turn turn, int level) =>
                turn.Config.GetBuildingMaster("house_forge", level).CraftEffective;
        });

    [Fact]
    public void What_a_master_waits_for_only_changes_with_his_limit()
    {
        var master = new BuildingMasterEntity(new() { Level = 4 }, new(), citizenVisualConfig: null);
        master.SetMaxLevel(5);
        master.UpdateServerData(new() { Level = 5 }, new() { IsMaxLevel = true }); // after a craft
        Assert.True(master.IsNeedShowSoftLevelLock);
        // The limit is the same number as before, but now the master has already reached it.
        // Setting it again turns the soft lock into the hard one, which the update after the craft
        // did not do.
        master.SetMaxLevel(5);
        Assert.True(master.IsNeedShowHardLevelLock);
    }

    /// <summary>The sword's levels of mastery are complete after 2, 5, 10, 16 and 22 crafts.</summary>
    [Theory]
    [
        InlineData(0, 0, 0f, "0</font-weight>/2"),
        InlineData(13, 3, 0.5f, "13</font-weight>/16"),
        InlineData(40, 5, 0f, "")
    ]
    public void The_mastery_counter_shows_the_progress_of_the_current_level(
        int crafts,
        int completedLevels,
        float progress,
        string text
    ) =>
        New.Run(() =>
        {
            ChangeOnServer(turn => turn.IncreaseCraftCount("make_sword_1", crafts));
            var mastery = Storage.GetRecipeData("make_sword_1").RecipeUpgradesData;
            Assert.Equal(completedLevels, mastery.CompletedUpgradesCount);
            // 13 crafts are 3 beyond the 10 of the third level, and the fourth needs 6 more than
            // that, so 3 / 6 = 0.5. The text shows the totals instead, 13 of 16. With 40 crafts
            // nothing is left to fill, and the share is 0.
            Assert.Equal(progress, mastery.CurrentCompletePercent);
            Assert.Equal(text == "", mastery.IsMaxUpgradeReached);
            Assert.EndsWith(text, mastery.CurrentCompleteText);
        });

    /// <summary>After 13 crafts, half of the fourth level is complete, and after 19 half of the fifth.</summary>
    [Theory]
    [InlineData(0, 0, 0f), InlineData(13, 3, 3.5f), InlineData(19, 4, 4.5f)]
    public void A_recipe_card_shows_the_mastery_progress(int crafts, int stars, float levels) =>
        New.Run(() =>
        {
            const float pixelsPerLevel = 115;
            ChangeOnServer(turn => turn.IncreaseCraftCount("make_sword_1", crafts));
            Game.Tap("Craft");
            SelectRecipe("Forge", "make_sword_1").Tap("Mastery");
            Assert.Equal(stars, Screen.FindObjects("points/star").Length);
            // The bar is as wide as the completed levels and the started one together: 3.5 * 115 =
            // 402.5 pixels after 13 crafts. Without any progress there may be no bar at all, which
            // counts as a width of 0.
            Assert.Equal(
                levels * pixelsPerLevel,
                Screen.FindObjects("MasteryBar/bar").SingleOrDefault()?.Rect.Width ?? 0,
                0.1f
            );
        });
}
