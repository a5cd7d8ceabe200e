/*
 * Plays the forging mini-game through the client's screens against a local server and compares
 * what the player owns before and after. A typical test starts from a saved game (New, Middle or
 * Late), grants the recipe with its ingredients, opens the forge, lets DoForgeWork advance to a
 * chosen ScenarioState and taps Collect. Client state is read through Forge, Screen and Storage,
 * while QueryServer and ChangeOnServer run code in a turn on the server. The tests of bad
 * connections steer _pair, where the order of hanging, stepping and dropping decides which side
 * knows about the item.
 */
namespace Korvo.Tests.Craft;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Workshop.ForgeActions;

/// <summary>Forging by hand, from the recipe to the reward, and all ways to leave.</summary>
public sealed class ForgeTests : CraftFixture
{
    const string Sword = "wpn_sword_warrior_01";
    const string Recipe = "make_sword_1";
    /// <summary>
    /// What one run of Recipe takes from the inventory, to be subtracted from a count made before
    /// the run.
    /// </summary>
    const int IngotsForSword = 2;
    const int PlanksForSword = 1;

    /// <summary>In degrees. The heat of a piece of metal is a fraction of it.</summary>
    const float HeatOfFire = 900;

    /// <summary>
    /// Looks in the server's inventory, where an item has just a TemplateId, so the gear name and
    /// the rarity come from the config entry of that template. At least one such item must be
    /// owned, because Max throws on an empty sequence. Older copies count too and can hide the
    /// rarity of a new one.
    /// </summary>
    Rarity GetBestRarity(string gear) =>
        QueryServer(turn =>
            turn.Account.Inventory.Where(item => item.Types == ItemType.ITEM)
                .Select(item => turn.Config.ArtifactsMap[item.TemplateId])
                .Where(item => item.BID == gear)
                .Max(item => item.Rarity)
        );

    /// <summary>Gives the player a recipe and all of its ingredients.</summary>
    void GrantRecipe(string recipe) =>
        ChangeOnServer(turn =>
            turn.GrantBeyondLimits([ItemType.RECIPE.Of(recipe), .. turn.Config.CraftRecipesMap[recipe].Ingredients])
        );

    [Fact]
    public void A_new_player_can_forge_the_first_sword_by_hand() =>
        New.Drawn.Run(() =>
        {
            // The saved game may already contain these items, so the checks at the end compare
            // differences and not totals.
            var swords = CountOwned(Sword);
            var ingots = CountOwned("ingot");
            var planks = CountOwned("plank");
            Game.Tap("Craft");
            SelectRecipe("Forge", Recipe)
                .CheckScreen("Forge 1 recipe")
                .Tap("Forge it yourself")
                .WaitForForge()
                .CheckScreen("Forge 2 shelf");
            // Each call continues from the state that the previous one reached. The targets must
            // therefore follow the order of the work: Heating, Merge, Forging, Cooling, Assembly.
            Game.DoForgeWork(until: ScenarioState.Heating).Wait(6).CheckScreen("Forge 3 heating");
            Game.DoForgeWork(until: ScenarioState.Merge).CheckScreen("Forge 4 fusing");
            Game.DoForgeWork(until: ScenarioState.Forging).Wait(0.5).CheckScreen("Forge 5 forging");
            Game.DoForgeWork(until: ScenarioState.Cooling).CheckScreen("Forge 6 forged");
            Game.DoForgeWork(until: ScenarioState.Assembly).Wait(0.6);
            // No assembly work has been done yet, so the bar must be exactly empty and must not
            // keep the progress of an earlier stage.
            Assert.Equal(0, SceneObject.Find("stageBar").FindDescendant("fill").GetComponent<Image>().FillAmount);
            Game.CheckScreen("Forge 7 parts").DoForgeWork().Wait(1).CheckScreen("Forge 8 reward").Tap("Collect");

            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(swords + 1, CountOwned(Sword));
            Assert.Equal(ingots - IngotsForSword, CountOwned("ingot"));
            Assert.Equal(planks - PlanksForSword, CountOwned("plank"));
            // An absolute number is right here, because a new player has not crafted this recipe
            // before.
            Assert.Equal(1, Storage.GetRecipeData(Recipe).RecipeUpgradesData.CurrentProgress);

            // The recipe can be forged again, but now the masters can also craft it.
            Game.Tap("Craft");
            SelectRecipe("Forge", Recipe).ExpectVisible("by hand");
            Assert.True(Storage.GetRecipeData(Recipe).IsMiniGameAvailable);
        });

    /// <summary>
    /// Recipe and saved game are the same in both cases. Just the care taken in DoForgeWork
    /// differs, so it alone explains the step from common to epic.
    /// </summary>
    [Theory]
    [InlineData(true, Rarity.Epic), InlineData(false, Rarity.Common)]
    public void Careful_forging_gives_a_higher_rarity(bool isCareful, Rarity earned) =>
        Middle.Run(() =>
        {
            const string secondSword = "wpn_sword_warrior_02";
            // GetBestRarity returns the maximum over the owned copies. A better sword from the
            // saved game would hide the result of this run.
            RemoveGear(secondSword);
            GrantRecipe("make_sword_2");
            Game.OpenForge("make_sword_2").DoForgeWork(isCareful).Tap("Collect");
            Assert.Equal(earned, GetBestRarity(secondSword));
        });

    /// <summary>
    /// Items that are made of a single bar, of several materials, and of an old item that is melted down.
    /// </summary>
    [Theory]
    [
        InlineData("make_knife_1"),
        InlineData("make_sword_3"),
        InlineData("make_greatsword_1"),
        InlineData("make_axe_1"),
        InlineData("make_spear_1")
    ]
    [InlineData("make_mace_1"), InlineData("make_mace_2"), InlineData("make_knife_2")]
    [InlineData("make_axe_2"), InlineData("make_sword_4")]
    public void Every_offered_recipe_can_be_forged_to_the_end(string recipe) =>
        Late.Run(() =>
        {
            GrantRecipe(recipe);
            // The saved game may have crafted this recipe before, so the count is taken first and
            // must then grow by exactly one.
            int craftCount = Storage.GetRecipeData(recipe).RecipeUpgradesData.CurrentProgress;
            Game.OpenForge(recipe).DoForgeWork().Tap("Collect");
            Assert.Equal(craftCount + 1, Storage.GetRecipeData(recipe).RecipeUpgradesData.CurrentProgress);
        });

    /// <summary>
    /// Forges the simplest item with a strike in every other frame, directly after another item. If the server required
    /// more time, it would refuse honest players.
    /// </summary>
    [Fact]
    public void The_server_accepts_forging_at_top_speed() =>
        Late.Run(() =>
        {
            GrantRecipe("make_knife_1");
            var knives = CountOwned("wpn_knife_assassin_01");
            // Makes the server believe that the previous item was finished at this very moment,
            // which leaves the least possible time between two items.
            ChangeOnServer(turn => turn.Account.Forge.LastPieceEnd = turn.UnixNow);
            Game.OpenForge("make_knife_1").DoForgeWork(isCareful: false, until: ScenarioState.Forging);
            // With zero seconds per tap, no extra pause is added between strikes. The loop ends
            // when enough strikes have moved the scenario out of Forging.
            while (Forge.State == ScenarioState.Forging)
                Game.TapAnvil(seconds: 0);
            Game.DoForgeWork(isCareful: false).Tap("Collect");
            // The knife is counted after collecting, because a refused result would not add one.
            Assert.Equal(knives + 1, CountOwned("wpn_knife_assassin_01"));
        });

    /// <summary>The client reports the quality of the item, but the server accepts only what is possible.</summary>
    [Fact]
    public void An_impossible_forging_result_is_refused() =>
        Late.Run(() =>
        {
            // By hand, this sword can be epic at most.
            GrantRecipe("make_sword_4");
            // The Uuid belongs to a real, current offer. Only the claimed item is impossible, so
            // the refusal cannot come from an unknown offer.
            var result = new MiniGameResultModel
            {
                Uuid = Storage.GetRecipeData("make_sword_4").MiniGame.Uuid,
                Result = "wpn_sword_warrior_04_astral",
            };
            // The request is executed directly in a server turn, without the client, which would
            // not send such a result by itself. The refusal arrives as an exception whose Error is
            // the code to compare.
            Assert.Equal(
                "error_forge_result",
                Assert
                    .Throws<Refusal>(() => QueryServer(turn => turn.ExecuteRequest(RemoteEventName.minigame, result)))
                    .Error
            );
        });

    [Fact]
    public void The_forge_offers_only_recipes_whose_pieces_exist() =>
        Late.Run(() =>
        {
            var pieces = _pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value.MiniGameItemsConfig;
            // Flattens the recipes of all craft groups into one list and keeps those that the
            // client would let the player forge.
            var offeredRecipes = Storage
                .AllCraftData.Values.SelectMany(data => data.CraftItems.Values)
                .Where(recipe => recipe.IsMiniGameAvailable)
                .ToList();
            // Assert.All passes on an empty list, so without this line the test could succeed
            // without checking a single recipe.
            Assert.NotEmpty(offeredRecipes);
            Assert.All(offeredRecipes, recipe => Assert.True(pieces.TryGetItemsData(recipe, out _)));
        });

    [Fact]
    public void The_forge_shows_advice_for_the_current_step() =>
        Late.Run(() =>
        {
            GrantRecipe("make_knife_1");
            // The knife consists of one bar, so the main item can go into the furnace at once and
            // the next step is to wait for the heat.
            Game.OpenForge("make_knife_1").DragItem(Forge.Scenario.MainItem, PlaceType.Furnace);

            // This is too fast for the advice of the previous step, which must not appear any more.
            Game.Wait(1.4).ExpectVisible("forge.step.wait-heat".Translate());
            // Heat is a fraction of the 900 degrees of the fire, so this waits for about 899
            // degrees. The advice must then change from waiting to taking the metal out.
            Game.WaitUntil(() => Forge.Scenario.MainItem.Heat > 0.999f, "the heat")
                .Wait(0.5)
                .ExpectVisible("forge.step.hot-out".Translate());

            Game.DragItem(Forge.Scenario.MainItem, PlaceType.Anvil)
                .Wait(0.3)
                .ExpectVisible("forge.step.strike".Translate());
            // By then, the first mark has faded.
            Game.Wait(2.5).ExpectVisible("forge.Forging.advice".Translate()).TapAnvil();
            // The first move into the furnace gave the advice to wait. After work on the anvil,
            // the same move must give the advice for heating again.
            Game.DragItem(Forge.Scenario.MainItem, PlaceType.Furnace)
                .Wait(0.3)
                .ExpectVisible("forge.step.heat-again".Translate());
            Game.WaitUntil(() => Forge.Scenario.MainItem.Heat > 0.999f, "the heat")
                .Wait(0.5)
                .ExpectVisible("forge.step.hot-out".Translate());
        });

    [Fact]
    public void No_place_glows_if_the_player_has_disabled_the_hints() =>
        Late.Run(() =>
        {
            GrantRecipe("make_mace_1");
            // The hints are switched off before the forge opens, so that the setting already
            // applies when the first place could glow.
            _pair.GetService<MiniGameService>().ToggleHints(false);
            Game.OpenForge("make_mace_1").DragItem(Forge.Scenario.Items[0], PlaceType.Furnace);

            // The other bars also have to go there.
            Assert.Equal(ScenarioState.Preparing, Forge.State);
            // Work for the furnace is left at this point, so a missing glow is due to the setting
            // and not to a finished step.
            Assert.Null(SceneObject.Find("furnaceGlow"));
        });

    [Fact]
    public void An_item_is_held_just_above_the_object_under_the_pointer() =>
        Late.Run(() =>
        {
            // Other objects are too far from the camera.
            var bucketEdge = new Vector3(1.95f, -798.48f, 1.1f);
            // No ingredients are granted here, because the item is just lifted and never worked
            // on.
            Game.OpenForge(Recipe);
            var item = Forge.Scenario.Items[0];
            // The pointer works in screen coordinates, so world positions are projected through
            // the forge camera first.
            PlayerInput.MovePointer(Forge.Camera.WorldToScreen(item.Transform.Position).AsVector2());
            PlayerInput.PressPointer();
            // The press needs some frames to take hold of the item. If the pointer moved in the
            // same frame, it would already be over the bucket when the press is handled.
            _pair.Step(2);
            PlayerInput.MovePointer(Forge.Camera.WorldToScreen(bucketEdge).AsVector2());
            // The item follows the pointer over several frames, so its height is compared after it
            // has had time to arrive.
            _pair.Step(50);
            // The expected height is that of the bucket edge, -798.48, plus the item's own
            // vertical shift. It is checked before the release, because the item is no longer held
            // after that.
            Assert.Equal(bucketEdge.Y + item._shiftBase.Y, item.Transform.Position.Y, 0.01f);
            PlayerInput.ReleasePointer();
        });

    // ---- leaving ----

    /// <summary>The player can leave the rest to the masters, which starts a normal craft, or give up.</summary>
    [Theory]
    [InlineData("button.craft_plainly", Driver.TownNode, 1), InlineData("button.give_up", "CraftScreenNode", 0)]
    public void Leaving_the_forge_loses_no_materials(string answer, string node, int crafts) =>
        Late.Drawn.Run(() =>
        {
            long ingots = CountOwned("ingot");
            // The price comes from the recipe data of this saved game and not from IngotsForSword,
            // so the check follows the price that the player is shown.
            long price = Storage.GetRecipeData(Recipe).PriceItems.Find(item => item.ItemId == "ingot").ItemCount;
            // Must be read before leaving, since leaving replaces the offer and the old Uuid could
            // no longer be compared.
            string offer = Storage.GetRecipeData(Recipe).MiniGame.Uuid;

            // Closing the question continues the work.
            Game.OpenForge(Recipe)
                .DoForgeWork(until: ScenarioState.Forging)
                .Tap("leave")
                .Tap(DialogWindow.Instance.Object.FindDescendant("cross"));
            Assert.Equal(ForgeNode, Screen.CurrentNode);
            Assert.False(DialogWindow.IsAnyShowed);
            // Going back has to ask the same question as the leave button above. This time it is
            // answered, and the answer decides the screen and the number of crafts.
            Game.GoBack().CheckScreen("Forge leaving").Tap(answer.Translate());
            Assert.Equal(node, Screen.CurrentNode);
            // This number is absolute, so it relies on a saved game without running crafts.
            Assert.Equal(crafts, Storage.AllActiveCraftCount);
            // Handing over to the masters costs one price (crafts is 1), giving up costs nothing
            // (crafts is 0). The started forging must not be charged on top.
            Assert.Equal(ingots - crafts * price, CountOwned("ingot"));

            // The sword can be forged again, with a new offer.
            Assert.NotEqual(offer, Storage.GetRecipeData(Recipe).MiniGame.Uuid);
            // One of the two cases ends on the craft screen, so the player goes to the town first
            // and both cases open the forge from the same place.
            Game.ReturnToTown().OpenForge(Recipe);
        });

    [Fact]
    public void Beginners_only_have_to_confirm_leaving_the_forge() =>
        New.Run(() =>
        {
            long ingots = CountOwned("ingot");
            // After No, the player must still be in the forge, which the second question proves.
            // Yes then leaves without offering the masters.
            Game.OpenForge(Recipe).GoBack().Tap("No").ExpectVisible("settings").GoBack().Tap("Yes");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(ingots, CountOwned("ingot"));
        });

    [Fact]
    public void Losing_the_connection_while_leaving_does_not_trap_the_player_in_the_forge() =>
        Late.Run(() =>
        {
            // The tap must not wait for the answer of the server. Otherwise, leaving could be
            // complete before the connection is cut, and nothing would be tested.
            Game.OpenForge(Recipe).GoBack().TapWithoutWaiting("button.give_up".Translate());
            LoseConnection(framesUntilLost: 0);
            Game.WaitForIdle();
            // Both outcomes are allowed: the player may already be outside, or still in the forge
            // with the request lost. In the second case, another try must succeed.
            if (Screen.CurrentNode == ForgeNode)
                Game.LeaveForge(); // The player can try again.
            Assert.NotEqual(ForgeNode, Screen.CurrentNode);
        });

    [Fact]
    public void A_finished_item_cannot_be_abandoned_and_shows_no_reward_after_leaving() =>
        Late.Run(() =>
        {
            // DoForgeWork without a target would go on to the reward. Stopping at Assembly and
            // tapping by hand ends exactly when the item is complete, before the reward appears.
            Game.OpenForge(Recipe).DoForgeWork(until: ScenarioState.Assembly);
            while (Forge.State != ScenarioState.Complete)
                Game.TapAnvil();
            // In earlier states, going back asks whether to leave. For a complete item, that
            // question must not come up.
            Game.PressKey(Key.Escape);
            Assert.False(DialogWindow.IsAnyShowed);

            // The player leaves before the reward is shown.
            Game.SendUiMessage("GoToHomeScreen").Wait(4);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>The player collects each item and selects another recipe before the server has replied.</summary>
    [Fact]
    public void A_slow_connection_loses_no_forged_item() =>
        Late.Run(() =>
        {
            // The first recipe comes again at the end, so that a repeated item is covered too. It
            // is granted twice by the loop below, once for each run.
            string[] recipes = ["make_sword_1", "make_greatsword_1", "make_sword_3", "make_sword_1"];
            foreach (string recipe in recipes)
                GrantRecipe(recipe);
            foreach (string recipe in recipes)
            {
                int craftCount = GetCraftCount(recipe);
                Game.OpenForge(recipe).DoForgeWork();
                // The server must hang before the tap on Collect, so that the request stays
                // unanswered while the player goes on to the next recipe.
                _pair.Server.IsHanging = true;
                Game.Tap("Collect").Tap("Craft");
                // The same recipe is chosen again while its last item is still unconfirmed. The
                // client must answer with a message instead of starting a second run.
                SelectRecipe("Forge", recipe)
                    .Tap("Forge it yourself")
                    .ExpectVisible("forge.last_piece_first".Translate());
                // Even after a long time without a reply, the player must stay on the craft screen
                // and not be moved elsewhere.
                Game.Wait(20);
                Assert.Equal("CraftScreenNode", Screen.CurrentNode);
                // The server now handles the waiting request. The count must grow by one, which
                // shows that the item was neither lost nor counted twice.
                _pair.Server.IsHanging = false;
                Game.Wait(1).ReturnToTown();
                Assert.Equal(craftCount + 1, GetCraftCount(recipe));
            }

            int GetCraftCount(string recipe) => Storage.GetRecipeData(recipe).RecipeUpgradesData.CurrentProgress;
        });

    /// <summary>The connection breaks as the player collects the item. The request or its reply is lost.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void An_item_collected_while_the_connection_is_lost_is_received_once(bool isRequestReceived) =>
        Late.Run(() =>
        {
            var swords = CountOwned(Sword);
            Game.OpenForge(Recipe).DoForgeWork();
            // Keeps the request of the next tap waiting, so that the code below can decide whether
            // it or its reply gets lost.
            _pair.Server.IsHanging = true;
            Game.Tap("Collect");
            _pair.Server.IsHanging = false;
            var droppedEvents = _pair.Server.DroppedEvents;
            if (isRequestReceived)
            {
                // The replies are dropped before the server takes its step. The server then
                // handles the request and grants the item, but the client hears nothing of it.
                droppedEvents.UnionWith([$"{RemoteEventName.minigame}", $"{RemoteEventName.callback}"]);
                _pair.Server.Step();
            }
            // If the server has not taken a step, the request is lost here together with the
            // connection, and the server still regards the item as not collected.
            _pair.Server.DropConnections();
            // Callbacks must work again for the reconnection. New offers stay blocked for now, so
            // that they arrive late in the case of the received request.
            droppedEvents.Remove($"{RemoteEventName.callback}");
            _pair.WaitForReconnect();

            // If the request was handled, the player must get to the town without a second reward.
            // If it was lost, the reward has to appear again and be collected again.
            if (isRequestReceived)
            {
                // On a slow connection, the new offers arrive only after the player has returned to the town.
                Game.Wait(3);
                droppedEvents.Clear();
                // Sends the offers that were dropped until now. Without them, the client could not
                // open the forge for the next sword.
                ChangeOnServer(turn => turn.Refresh(RemoteEventName.minigame));
            }
            else
                Game.WaitUntil(() => Screen.CurrentNode == RewardNode, "the reward again").WaitForIdle().Tap("Collect");
            // Leaves time for a wrong second delivery, so that the count of exactly one more sword
            // means something.
            Game.Wait(5);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(swords + 1, CountOwned(Sword));

            // The next sword can be forged as usual.
            Game.OpenForge(Recipe).DoForgeWork().Tap("Collect");
            Assert.Equal(swords + 2, CountOwned(Sword));
        });

    // ---- unusual actions ----

    [Fact]
    public void Striking_the_anvil_repeatedly_fuses_the_metal_only_once() =>
        Late.Run(() =>
        {
            // 630 of 900 degrees is a heat of 0.7.
            const float heatOfFusedMetal = 630f / HeatOfFire;
            GrantRecipe("make_mace_1");
            Game.OpenForge("make_mace_1").DoForgeWork(until: ScenarioState.Merge).Wait(1);
            // The first tap fuses the metal. The other two must neither fuse it again nor set its
            // heat back.
            for (int i = 0; i < 3; i++)
                Game.TapAnvil();

            // Each time, the metal would get this heat again. Instead, it cools.
            Game.Wait(0.5);
            // The accepted range is 0.65 to 0.7: cooler than just after fusing, but not by much,
            // since little time has passed.
            Assert.InRange(Forge.Scenario.MainItem.Heat, heatOfFusedMetal - 0.05f, heatOfFusedMetal);
        });

    /// <summary>After fusing the metal, the player can strike at once, without heating it again.</summary>
    [Theory]
    [InlineData("make_sword_1"), InlineData("make_mace_1"), InlineData("make_axe_1")]
    public void Fused_metal_is_at_the_right_heat_for_the_first_strikes(string recipe) =>
        Late.Run(() =>
        {
            GrantRecipe(recipe);
            Game.OpenForge(recipe).DoForgeWork(until: ScenarioState.Forging).Wait(0.1).ExpectVisible("heatGood");
            // The heat is checked right after each strike, because three strikes in a row must be
            // possible before the metal has cooled too far.
            for (int strike = 0; strike < 3; strike++)
                Game.WaitUntil(() => SceneObject.Find("strikeMark"), "a mark")
                    .TapWithoutWaiting("strikeMark")
                    .ExpectVisible("heatGood")
                    .Wait(0.15);
        });

    [Fact]
    public void Metal_left_in_the_furnace_too_long_burns() =>
        Late.Run(() =>
        {
            GrantRecipe("make_mace_2");
            Game.OpenForge("make_mace_2").DoForgeWork(until: ScenarioState.Forging);
            var piece = Forge.Scenario.MainItem;
            // Single throws unless the piece has exactly one effect of this name, so a renamed
            // effect fails here and not in a long wait.
            var sparks = piece
                .Object.GetComponentsInChildren<ParticleSystem>()
                .Single(effect => effect.Object.Name == "fizz");
            // The sparks must be off before, or the wait below would end at once and prove nothing
            // about the furnace.
            Assert.False(sparks.Emits);
            Game.DragItem(piece, PlaceType.Furnace).WaitUntil(() => sparks.Emits, "the sparks of burning metal");
        });

    [Fact]
    public void The_first_metal_stays_hot_while_a_beginner_reads_what_to_do() =>
        New.Run(() =>
        {
            // In the Late game, fused metal cools within a second. Here it must still be hot
            // enough after a whole minute without a strike.
            Game.OpenForge(Recipe).DoForgeWork(until: ScenarioState.Forging).Wait(60).ExpectVisible("heatGood");
            Game.DoForgeWork().Tap("Collect");
        });

    [Fact]
    public void A_forged_item_can_still_be_collected_after_a_restart() =>
        Middle.Run(() =>
        {
            var swords = CountOwned(Sword);
            var ingots = CountOwned("ingot");
            // The reward is left uncollected, so the restarted client has to learn from the server
            // that an item is waiting.
            Game.OpenForge(Recipe).DoForgeWork();
            _pair.RestartClient().StartGame();
            Game.WaitUntil(() => Screen.CurrentNode == RewardNode, "the reward again")
                .WaitForIdle()
                .CheckScreen("Forge reward again")
                .Tap("Collect");
            Assert.Equal(swords + 1, CountOwned(Sword));
            // The ingredients must be paid for once, although the reward was shown in two
            // sessions.
            Assert.Equal(ingots - IngotsForSword, CountOwned("ingot"));

            // Once is enough.
            _pair.RestartClient().StartGame();
            // A reward that is offered again would appear within this time. The last check would
            // miss it if it came immediately.
            Game.Wait(5);
            Assert.NotEqual(RewardNode, Screen.CurrentNode);
        });

    [Fact]
    public void Striking_cold_metal_has_no_effect() =>
        Late.Run(() =>
        {
            GrantRecipe("make_knife_1");
            // The knife needs no fusing, so its bar can be put on the anvil without ever having
            // been in the furnace.
            Game.OpenForge("make_knife_1").DragItem(Forge.Scenario.MainItem, PlaceType.Anvil).Wait(0.1);
            Game.TapWithoutWaiting("strikeMark").Wait(1);
            // The mark could be tapped, so the tap itself has arrived. Progress must still be
            // exactly zero, and the hammer must not come out.
            Assert.Equal(0, Forge.Scenario.MainItem.ForgingProgress);
            Assert.False(Forge.Hammer.IsIsShowed);
        });

    /// <summary>The last hit is beside the mark. A further one would still raise the rarity.</summary>
    [Fact]
    public void No_mark_appears_on_an_item_that_is_already_forged() =>
        Late.Run(() =>
        {
            GrantRecipe("make_knife_1");
            // Careless work stops when enough progress is made. The pause then gives a late mark
            // the time to appear before the checks.
            Game.OpenForge("make_knife_1").DoForgeWork(isCareful: false, until: ScenarioState.Cooling).Wait(1.5);
            Assert.Null(SceneObject.Find("strikeMark"));
            Assert.False(Forge.Hammer.IsIsShowed);
        });

    [Fact]
    public void A_withdrawn_forge_offer_shows_a_message_and_opens_nothing() =>
        Late.Run(() =>
        {
            Game.Tap("Craft");
            SelectRecipe("Forge", Recipe);
            // Empties the offers on the client alone. The server still has them, as after a
            // withdrawal that reaches the client while the recipe is open.
            _pair.GetService<MiniGameRequestsStorage>().UpdateData(new());
            // The message is sent directly, so the test does not depend on whether the button is
            // still shown.
            Game.SendUiMessage("OnMiniGameClicked").ExpectVisible("forge.offer_gone".Translate());
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            // Fetches the real offers from the server again, so that both sides agree at the end.
            ChangeOnServer(turn => turn.Refresh(Korvo.Remote.RemoteEventName.minigame));
        });

    [Fact]
    public void A_missing_forge_model_shows_a_message_and_returns_to_the_town() =>
        Late.Run(() =>
        {
            // Announces an expected error that contains the name of the missing model set below.
            // It must come before the first attempt to load it.
            ExpectRefusal("nowhere");
            var pieces = _pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value.MiniGameItemsConfig.Items;
            pieces.Find(item => item.BaseId == "plank").Prefab = new("nowhere"); // The sword needs a plank.

            OpenForge();
            LoseConnection(framesUntilLost: 0); // Hides the message, so that the player never answers it.
            Game.WaitForIdle().ReturnToTown();
            // The first message was hidden by the lost connection, this one is answered. Both ways
            // must end in the town.
            OpenForge().Tap("button.ok".Translate());
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // Skips the craft screen. The message does not say which recipe is meant, so the
            // recipe has to be in the cache before it is sent.
            Driver OpenForge()
            {
                Game.GetService<CacheDataController>()
                    .AddCacheData("CraftSelectedRecipe", Storage.GetRecipeData(Recipe));
                return Game.SendUiMessage("MiniGameTryStartWithoutCheckArtifacts")
                    .ExpectVisible("forge.piece_missing".Translate());
            }
        });

    [Fact]
    public void Forging_works_without_landing_points_on_the_anvil() =>
        Late.Run(() =>
        {
            ExpectRefusal("points not found for place: Anvil");
            Game.OpenForge(Recipe);
            // The anvil belongs to the opened forge, so its paths can be changed only now. With
            // the type None, none of them counts as a landing point, and items must still get onto
            // the anvil.
            foreach (var path in FindPlace(PlaceType.Anvil).Object.GetComponentsInChildren<LandingPath>())
                path.Type = LandingPointType.None;
            Game.DoForgeWork().Tap("Collect");
        });

    /// <summary>After any random drags and taps, the player can still finish the work.</summary>
    [Theory]
    [
        InlineData("make_sword_3", 1),
        InlineData("make_sword_3", 2),
        InlineData("make_knife_1", 3),
        InlineData("make_axe_1", 4),
        InlineData("make_mace_2", 5)
    ]
    public void Random_actions_never_make_a_forging_run_impossible_to_finish(string recipe, int seed) =>
        Late.Run(() =>
        {
            // With a fixed seed, the same actions come in the same order, so a failure can be
            // repeated.
            var random = new Random(seed);
            GrantRecipe(recipe);
            Game.OpenForge(recipe);
            for (int step = 0; step < 250 && Forge.State != ScenarioState.Complete; step++)
            {
                // Sometimes takes the correct next step, because random actions rarely do.
                if (step % 50 == 49 && Forge.State != ScenarioState.Complete)
                    Game.DoForgeWork(until: Forge.State + 1);

                // Of ten equally likely numbers, four drag a piece, one drags from any point,
                // three tap, one waits for up to five seconds and one goes back.
                switch (random.Next(10))
                {
                    case < 4:
                        Game.Drag(ChoosePiece(), ChoosePoint());
                        break;
                    case < 5:
                        Game.Drag(ChoosePoint(), ChoosePoint());
                        break;
                    case < 8:
                        // Between zero and nine frames follow, so the next action can hit an
                        // animation that is still running.
                        Game.TapWithoutWaiting(random.Next(2) == 0 ? ChoosePiece() : ChoosePoint())
                            .Pair.Step(random.Next(10));
                        break;
                    case < 9:
                        Game.Wait(random.NextDouble() * 5);
                        break;
                    default:
                        Game.GoBack();
                        break;
                }
                // Closes a question or popup that the action has opened. Otherwise, the following
                // actions would not reach the forge.
                if (DialogWindow.IsAnyShowed || Screen.CurrentNode == "MiniGameSettingsPopupNode")
                    Game.GoBack();
                if (Screen.CurrentNode == ForgeNode || Forge.State == ScenarioState.Complete)
                    continue;

                // The player has left, and a normal craft may have filled a slot instead.
                ChangeOnServer(turn =>
                {
                    turn.Account.RunningCrafts.Clear();
                    // The ingredients may have been spent on the normal craft. The recipe itself
                    // is still owned, so it is not granted again.
                    turn.GrantBeyondLimits(turn.Config.CraftRecipesMap[recipe].Ingredients);
                });
                Game.ReturnToTown().OpenForge(recipe);
            }
            // Works from whatever state the random actions have left, including Complete, where
            // just the reward remains.
            Game.WaitForIdle().DoForgeWork().Tap("Collect");

            Vector2 ChoosePoint() => new(random.Next(Device.Width), random.Next(Device.Height));

            Vector2 ChoosePiece()
            {
                var pieces = SceneObject
                    .FindActiveComponents<DraggedItem>()
                    .Where(piece => piece.IsActiveAndEnabled)
                    .ToArray();
                // Without an active piece, a random point is used instead, because random.Next(0)
                // returns 0, which is not a valid index in an empty array.
                return pieces is []
                    ? ChoosePoint()
                    : Forge.Camera.WorldToScreen(pieces[random.Next(pieces.Length)].Transform.Position).AsVector2();
            }
        });

    // ---- numbers ----

    [Fact]
    public void Heat_and_strikes_change_progress_by_the_expected_amounts() =>
        Late.Run(() =>
        {
            // The numbers of this sword in forge-works.txt.
            const float bestHeat = 480;
            const float leeway = 640;
            // Strikes lose their effect in proportion to the distance from the best heat and would
            // add nothing at 3 * 640 = 1920 degrees.
            const float uselessDifference = 3 * leeway;
            const float workPerStrike = 0.051f;
            const float qualityOfMiss = 1.25f;

            // The sizes of the green and the yellow zone of the thermometer, in degrees.
            Game.OpenForge(Recipe);
            var panels = SceneObject.FindActiveComponents<MiniGameCanvasComponent>().Single().Object;
            panels
                .GetComponentInChildren<MiniGameTemperatureProgressComponent>()
                .InitTempSpots(Forge.Scenario, out float green, out float yellow);
            Assert.Equal(305.9f, MathF.Round(green, 1));
            Assert.Equal(790.3f, MathF.Round(yellow, 1));

            // The metal gets as hot as the fire, which is much too hot.
            Game.DoForgeWork(until: ScenarioState.Forging);
            var piece = Forge.Scenario.MainItem;
            // At 0.999, the metal can be 0.9 degrees below the fire. This changes the results
            // below by less than 0.0002, well within their tolerance of 0.001.
            Game.DragItem(piece, PlaceType.Furnace).WaitUntil(() => piece.Heat >= 0.999f, "the heat");
            float difference = HeatOfFire - bestHeat;

            float progressBefore = piece.ForgingProgress;
            float rarityBefore = piece.RarityProgress;
            // The methods are called directly and no frame passes in between, so the metal cannot
            // cool and each calculation uses the same heat.
            piece.AddForgingProgress(isOnHitPoint: true, default);
            piece.SetRarityProgress(isOnHitPoint: true, out var hit);
            // The difference is 900 - 480 = 420 degrees, so a strike gives 0.051 * (1 - 420 /
            // 1920), about 0.0398.
            float expectedProgress = workPerStrike * (1 - difference / uselessDifference);
            Assert.Equal(expectedProgress, piece.ForgingProgress - progressBefore, 0.001f);
            // 0.1 * (2 - 420 / 640) is about 0.134. For rarity, the heat counts against the leeway
            // itself and not against three times its size.
            Assert.Equal(0.1f * (2 - difference / leeway), hit.Value, 0.001f);
            Assert.Equal(rarityBefore + hit.Value, piece.RarityProgress, 0.0001f);

            piece.SetRarityProgress(isOnHitPoint: false, out var miss);
            // A miss starts from 1.25 instead of 2, and the part for the heat is equal in both. It
            // cancels out and leaves 0.1 * 0.75 = 0.075.
            Assert.Equal(0.1f * (2 - qualityOfMiss), hit.Value - miss.Value, 0.0001f);
        });

    [Fact]
    public void The_same_strike_mark_never_comes_twice_in_a_row()
    {
        List<int> marks = [1, 2, 3];
        marks.RandomExpand(times: 10);
        // The list keeps its first three marks and gets ten more blocks of three, 33 in all.
        Assert.Equal(3 + 10 * 3, marks.Count);
        Assert.All(marks.Chunk(3), block => Assert.Equal([1, 2, 3], block.Order()));
        // Pairs each mark with its successor. The check of the blocks is not enough: 1, 2, 3 and
        // 3, 1, 2 are both complete, but 3 would come twice in a row where they meet.
        Assert.DoesNotContain(marks.Zip(marks.Skip(1)), pair => pair.First == pair.Second);
    }
}
