namespace Korvo.Tests.City;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Settings.Content;
using Korvo.Tests.Shop;
using Korvo.UI;
using KorvoGame.CityScene;

/// <summary>Sessions with the town's buildings.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HouseSessionTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3);

    static CityView City => SceneObject.Find("SceneCanvas").Scene.Container.Resolve<CityView>();

    static string GetVisualId(string building) => City.CreatedHouses[building].VisualId;

    static bool HasScaffold(string building) =>
        City.GetHouseView(building).Object.FindDescendant("Scaffold").ActiveInHierarchy;

    /// <summary>How much of its resource the building can hold.</summary>
    static long GetProductionLimit(CityHouse house) => house.ExtractedResource.CountData.Value[1];

    static void GrantItems(Driver game, params ShortItemDto[] things) =>
        game.RunTurn(turn => turn.GrantBeyondLimits(things)).WaitForIdle();

    [Fact]
    public void Upgrading_the_town_hall_adds_streets_and_a_worker() =>
        PlaySession.New.Run(game =>
        {
            Assert.Equal(12, City.CreatedHouses.Count);
            Assert.Equal("house_garden_0", GetVisualId("house_garden"));

            // With 300 coins less, the player cannot pay for the upgrade.
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("soft", 300))).WaitForIdle();
            game.CheckScreen("Houses 1 new town")
                .Tap("Town hall")
                .CheckScreen("Houses 2 town hall")
                .Tap("too-dear")
                .ExpectVisible("building.too_dear_text".Translate())
                .Tap("Cancel");

            GrantItems(game, ItemType.COIN.Of("soft", 500));
            game.Tap("Upgrade")
                .Wait(TimeSpan.FromMinutes(1))
                .WaitForIdle()
                .ExpectVisible("Finish now")
                .CheckScreen("Houses 3 being raised");
            Assert.True(HasScaffold("house_townhall"));
            game.GoBack()
                .Wait(TimeSpan.FromMinutes(4))
                .WaitForIdle()
                .ExpectVisible("Ready!")
                .CheckScreen("Houses 4 ready");
            Assert.Equal("house_townhall_1", GetVisualId("house_townhall"));

            // The tap in the middle closes the welcome of the worker.
            game.Tap("Town hall").Tap("Finish").ExpectVisible("Old Perrin").CheckScreen("Houses 5 new worker");
            game.Wait(Moment).Tap("640,660").Wait(Moment).WaitForIdle();
            game.Wait(Moment).CheckScreen("Houses 6 raised");
            Assert.Equal("house_townhall_2", GetVisualId("house_townhall"));
            Assert.Equal("house_terrain_2", GetVisualId("house_terrain"));
            Assert.False(HasScaffold("house_townhall"));
            Assert.Equal("SelectedBuilding", LayerNames.GetLayerName(City.GetHouseView("house_townhall").Object.Layer));
            Assert.Equal(
                [true, true, true],
                game.GetService<UnitStorage>().TownhallWorkers.Select(place => place.IsBusy)
            );
            Assert.Equal(12, SceneObject.FindActiveComponents<CityHouseView>().Length);
        });

    [Fact]
    public void A_new_worker_gets_a_place_even_if_the_welcome_is_skipped() =>
        PlaySession.New.Run(game =>
        {
            game.Tap("Town hall").Tap("Upgrade").GoBack().Wait(TimeSpan.FromMinutes(5)).WaitForIdle();
            game.Tap("Town hall")
                .Tap("Finish")
                .ExpectVisible("Old Perrin")
                .Wait(Moment)
                .GoBack()
                .Wait(Moment)
                .WaitForIdle();
            game.ExpectVisible("Free workers");
            Assert.Equal(
                [true, true, true],
                game.GetService<UnitStorage>().TownhallWorkers.Select(place => place.IsBusy)
            );
        });

    [Fact]
    public void Speeding_up_a_building_needs_confirmation_and_costs_the_displayed_gems() =>
        PlaySession.Middle.Run(game =>
        {
            Assert.True(HasScaffold("house_garden"));
            long price = game.GetService<PlayerHouses>().Garden.ForceUpgradePrice[0].ItemCount;
            long gemsAfterPayment = game.GetCurrencyAmount("hard") - price;
            game.CheckScreen("Houses 7 middle town")
                .Tap("Garden")
                .Tap("Finish now")
                .CheckScreen("Houses 8 hurry")
                .Tap("Spend")
                .Wait(Moment)
                .WaitForIdle();
            Assert.Equal("house_garden_3", GetVisualId("house_garden"));
            Assert.Equal(gemsAfterPayment, game.GetCurrencyAmount("hard"));
        });

    [Fact]
    public void An_unaffordable_boost_shows_a_message_even_with_confirmations_off() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.CountItems("hard"))));
            game.GetService<TimeoutsStorage>().Start(TimeoutType.UseRuby, 60); // "Don't ask again", for a minute.
            game.Tap("Town hall")
                .Tap("bolt")
                .Tap(ShopPrices.GetPriceText("town_boost"))
                .ExpectText("error_no_money".Translate());
        });

    [Fact]
    public void The_arrows_lead_past_all_eleven_buildings() =>
        PlaySession.Middle.Run(game =>
        {
            const int buildings = 11;
            game.Tap("Town hall");
            var previous = Driver.GetScreenPoint("previous");
            var next = Driver.GetScreenPoint("next");
            for (int i = 0; i < buildings; i++)
                game.Tap(previous);

            List<string> shownBuildings = [];
            for (int i = 0; i < buildings; i++)
            {
                shownBuildings.Add(game.GetService<CacheDataController>().GetData<CityHouse>("SelectedHouse").Type);
                game.CheckScreen($"Houses {shownBuildings[^1]}");
                game.Tap(next);
            }
            Assert.Equal(buildings, shownBuildings.Distinct().Count());
        });

    [Fact]
    public void An_empty_plot_shows_what_its_building_requires() =>
        PlaySession.New.Run(game =>
        {
            game.Tap("Workshop").ExpectVisible("Level 3").CheckScreen("Houses 9 plot");
            Assert.Empty(Screen.FindObjects("Build"));
            game.GoBack();

            // The garden requires a mission, which is named on the map and in its panel.
            game.Tap("Garden").CheckScreen("Houses 10 locked").Tap("Win more on the map").Wait(Moment);
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            Assert.Equal(2, Screen.FindObjects("Sheep in Trouble").Count());
        });

    [Fact]
    public void A_resource_bubble_pays_once_and_warns_when_the_storage_is_full() =>
        PlaySession.New.Run(game =>
        {
            var sawmill = game.GetService<PlayerHouses>().Sawmill;
            var bubble = SceneObject
                .FindActiveComponents<ExtractedResourceBubbleDataView>()
                .Single(view => view.Object.GetComponentInParent<SubDataViewModel>().Object == sawmill);
            var place = Driver.GetScreenPoint(bubble.Object.FindDescendant("bubble"));

            // A double tap collects the wood only once.
            long wood = game.GetCurrencyAmount("wood");
            long stored = sawmill.ExtractedResource.CountReactive.Value;
            game.TapWithoutWaiting(place).TapWithoutWaiting(place).WaitForIdle();
            Assert.Equal(wood + stored, game.GetCurrencyAmount("wood"));
            Assert.False(bubble.Object.FindDescendant("bubble").ActiveSelf);

            long limit = game.GetService<PlayerLimits>().GetResourceLimit("wood");
            GrantItems(game, ItemType.COIN.Of("wood", limit - game.GetCurrencyAmount("wood"))); // Fills the storage.
            game.Wait(TimeSpan.FromHours(24))
                .WaitForIdle()
                .Tap(place)
                .ExpectVisible("notifications.inventory_is_full".Translate())
                .CheckScreen("Houses 11 no room");
            Assert.Equal(limit, game.GetCurrencyAmount("wood"));
            Assert.Equal(GetProductionLimit(sawmill), sawmill.ExtractedResource.CountReactive.Value);
        });

    [Fact]
    public void A_resource_bubble_behind_the_craft_slots_is_reached_by_its_marker() =>
        PlaySession.Late.Run(game =>
        {
            var mine = game.GetService<PlayerHouses>().Mine;
            var ore = game.GetCurrencyAmount("ore");
            var bubble = SceneObject
                .FindActiveComponents<ExtractedResourceBubbleDataView>()
                .Single(view => view.Object.GetComponentInParent<SubDataViewModel>().Object == mine);

            // Moves the town to the left, until the mine is behind the slots.
            game.Drag(new Vector2(900, 620), new Vector2(300, 620));
            SceneObject.Find("rack").Rect.SizeDelta += new Vector2(200, 0); // makes the slots cover the bubble
            game.Wait(Moment).CheckScreen("Houses 20 covered");
            var place = Driver.GetScreenPoint(bubble.Object.FindDescendant("bubble"));
            var marker = Screen
                .FindObjects("marker")
                .MinBy(marker => Vector2.Distance(Driver.GetScreenPoint(marker), place));

            // A tap on the marker moves the town until the bubble is visible.
            game.Tap(marker).Wait(Moment).CheckScreen("Houses 21 uncovered");
            Assert.DoesNotContain(marker, Screen.FindObjects("marker"));
            game.Tap(bubble.Object.FindDescendant("bubble"));
            Assert.True(game.GetCurrencyAmount("ore") > ore);
        });

    [Fact]
    public void Workers_can_be_dragged_to_buildings_and_back() =>
        PlaySession.New.Run(game =>
        {
            var forge = game.GetService<PlayerHouses>().Forge;
            int speedWithoutWorker = forge.Efficiency;
            int speedWithWorker =
                speedWithoutWorker + game.GetService<UnitStorage>().GetWorker("worker_1").EfficiencyWithoutBoost;
            game.Tap("Town hall").Tap("Workers").Drag("face_worker_1", "Forge").ExpectVisible($"{speedWithWorker}");
            game.Drag("face_worker_2", "Forge")
                .ExpectVisible("error_no_place_for_worker".Translate())
                .CheckScreen("Houses 13 workers");
            Assert.Equal(speedWithWorker, forge.Efficiency);

            // After a while, the worker can be moved again.
            game.Wait(12).Tap("face_worker_1").ExpectVisible("Jorn").CheckScreen("Houses 14 worker").GoBack();
            game.Drag("face_worker_1", "face_worker_2");
            Assert.Equal(speedWithoutWorker, forge.Efficiency);
            game.Tap("Forge").CheckScreen("Houses 14 from the list").GoBack();
            Assert.Equal("TownHallScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void The_town_hall_is_marked_while_workers_stand_idle() =>
        PlaySession.New.Run(game =>
        {
            Assert.Single(Screen.FindObjects("IdleWorkersMark"));
            game.Tap("Town hall")
                .Tap("Workers")
                .Drag("face_worker_1", "Forge")
                .Drag("face_worker_2", "Sawmill")
                .ReturnToTown();
            Assert.Empty(Screen.FindObjects("IdleWorkersMark"));
        });

    [Fact]
    public void A_scroll_changes_the_speed_without_an_extra_state_request() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var farm = game.GetService<PlayerHouses>().Farm;
            int stateRequests = 0;
            game.GetService<GameMessenger>()
                .Subscribe<Korvo.Core.Signals.RequestToServerSignal>(signal =>
                    stateRequests += signal.RequestName == Remote.RemoteEventName.player_state_force ? 1 : 0
                );

            // The scroll makes all crafts faster for half an hour.
            GrantItems(game, ItemType.MODIFIER.Of("haste_1"));
            Assert.Equal(farm.Efficiency + 300, farm.BoostedModifiedEfficiency);
            game.Wait(TimeSpan.FromMinutes(31));
            Assert.Equal(farm.Efficiency, farm.BoostedModifiedEfficiency);
            Assert.Equal(0, stateRequests);

            // A wrong speed in a building of another player does not matter.
            game.Pair.GetService<PlayerHouses>("Public").Set([new() { ID = "house_forge_1", CraftEffective = 1 }]);
            game.GetService<Formulas>().UpdateModifiers([]);
            Assert.Equal(0, stateRequests);

            // A wrong speed in the player's own building is corrected by one request, which sends two signals.
            farm.UpdateEfficiency(1);
            game.GetService<Formulas>().UpdateModifiers([]);
            game.GetService<Formulas>().UpdateModifiers([]);
            game.WaitForIdle();
            Assert.Equal(farm.ModifiedEfficiency, farm.Efficiency);
            Assert.Equal(2, stateRequests);

            // The client also asks again after a reply was lost with the connection.
            farm.UpdateEfficiency(1);
            game.GetService<Formulas>().UpdateModifiers([]);
            game.Pair.Server.DropConnections();
            game.WaitForRecovery();
            farm.UpdateEfficiency(1);
            game.GetService<Formulas>().UpdateModifiers([]);
            Assert.Equal(farm.ModifiedEfficiency, game.WaitForIdle().GetService<PlayerHouses>().Farm.Efficiency);
        });

    [Fact]
    public void The_next_building_level_shows_an_improvement_even_with_boosts_active() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Two levels of each technology for the production, and a boost.
            game.RunTurn(turn =>
                turn.Grant(
                    new[] { "tech_mining", "tech_farming", "tech_forestry", "tech_herbalism", "tech_cellars" }
                        .Select(id => ItemType.TECH.Of(id, 2))
                        .Append(ItemType.MODIFIER.Of("boost_sawmill"))
                )
            );
            var producers = game.WaitForIdle()
                .GetService<PlayerHouses>()
                .AllHouses.FindAll(house => house.ExtractedResource != null);
            Assert.NotEmpty(producers);
            Assert.All(
                producers,
                house =>
                {
                    var nextLevel = house.BuildingUpgradeRewards;
                    var speed = nextLevel.OfType<ExtractedResourceProductivityRewardItem>().First();
                    var limit = nextLevel.OfType<ExtractedResourceLimitRewardItem>().First();
                    Assert.True(speed.NewProductivity > house.ExtractedResource.Speed, house.ID);
                    Assert.True(limit.ExtractedResourceLimit > GetProductionLimit(house), house.ID);
                }
            );
        });

    [Fact]
    public void The_master_of_a_new_building_can_be_viewed_at_once() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Two new player levels unlock the workshop.
            GrantItems(game, ItemType.EXP.Of("exp", 200));
            game.Tap("Continue").WaitForIdle().Tap("Continue").WaitForIdle();
            game.Tap("Workshop").Tap("Build").Wait(12).Tap("Finish").Wait(Moment).Tap("Madame Bodkin").WaitForIdle();
            Assert.Equal("MasterDetailsPopupNode", Screen.CurrentNode);
        });

    [Fact]
    public void The_master_popup_shows_the_bonus_of_the_next_level() =>
        PlaySession.New.Run(game =>
            game.Tap("Forge")
                .Tap("master")
                .ExpectVisible("At level 2")
                .ExpectVisible("+40")
                .CheckScreen("Houses 15 master")
        );

    [Fact]
    public void A_building_opens_its_own_recipes() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.Tap("Sawmill").Tap("Craft");
            var tab = game.GetService<CacheDataController>()
                .GetData<Korvo.Game.Craft.TownHallBuilding>("CraftSelectedBuilding");
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            Assert.Equal("house_sawmill", tab.House.Type);
        });

    [Fact]
    public void The_vignette_of_the_town_is_hidden_on_a_building_screen() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            float GetOpacity() =>
                View
                    .All.Single(view => view.ViewName == "CityVignetteScreenView")
                    .Object.FindDescendant("shade")
                    .GetComponent<CanvasGroup>()
                    .Alpha;
            Assert.Equal(1, GetOpacity());
            game.Tap("Forge").WaitForIdle();
            Assert.Equal(0, GetOpacity());
            game.GoBack().WaitForIdle();
            Assert.Equal(1, GetOpacity());
        });

    [Fact]
    public void Level_ups_are_shown_one_by_one_and_only_in_the_town() =>
        PlaySession.New.Run(game =>
        {
            game.Tap("Forge");
            GrantItems(game, ItemType.EXP.Of("exp", 200)); // Enough for two levels.
            Assert.Equal(BaseBuildingScreenView.NodeName, Screen.CurrentNode);

            // Each level gives coins.
            game.GoBack()
                .ExpectVisible("+100")
                .Tap("Continue")
                .ExpectVisible("+150")
                .CheckScreen("Houses 16 new level")
                .Tap("Continue");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void A_missing_model_is_logged_once_and_updates_do_not_restart_the_load() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("nowhere_1");
            game.GetService<SpecialReactiveProperty<ClientConfigs>>()
                .Value.BuildingsConfig.GetBuilding("house_mine")
                .LevelsData[2]
                .BuildingStyle[0]
                .VisualPref = new("nowhere_1");
            game.RunTurn(turn => turn.Grant(ItemType.BUILD.Of("house_mine", 2), ItemType.BUILD.Of("house_forge", 2)));

            // The updates arrive while the new models are loading. At most one building is there twice.
            for (int i = 0; i < 8; i++)
            {
                game.Pair.Step();
                game.GetService<UIMessenger>().RaiseEvent(new UIMessage("PlayerDataUpdated"));
            }
            Assert.InRange(SceneObject.FindActiveComponents<CityHouseView>().Length, 12, 13);
            game.Wait(Moment);
            Assert.Equal("house_mine_1", GetVisualId("house_mine"));
            Assert.Equal("house_forge_2", GetVisualId("house_forge"));
            Assert.Single(game.Pair.Log, line => line.Contains("ERROR"));
        });

    [Fact]
    public void A_placeholder_is_shown_until_the_building_is_downloaded() =>
        PlaySession.New.Run(game =>
        {
            var garden = game.GetService<PlayerHouses>().Garden;
            var city = SceneObject.Find("SceneCanvas").Scene.Container.Create<CityView>();
            var server = AsyncServices.Http;
            var pausedDownloads = new PausedHttpTransport(AsyncServices.Http);
            ContentSystem.CleanCache(all: true);
            game.Pair.Step(2);
            AsyncServices.Http = pausedDownloads;
            garden.Level.Value = 1;
            city.SpawnHouse(garden, null);
            game.Wait(0.3).CheckScreen("Houses 19 ghost");
            var ghost = Assert.IsType<GhostHouseView>(city.GetHouseView(garden.Type));

            AsyncServices.Http = server;
            game.WaitForIdle();
            Assert.Equal("house_garden_1", city.CreatedHouses[garden.Type].VisualId);
            Assert.False(ghost.IsAlive);
            garden.Level.Value = 0;
        });

    [Fact]
    public void A_building_whose_download_failed_is_loaded_with_a_later_update() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("RESOURCE_SYSTEM");
            var server = AsyncServices.Http;
            ContentSystem.CleanCache(all: true);
            game.Pair.Step(2);
            AsyncServices.Http = new InlineHttpTransport(_ => new(503, null));
            // The client repeats the download for a while, and then gives up.
            game.RunTurn(turn => turn.Grant(ItemType.BUILD.Of("house_forge", 2))).Wait(20);
            Assert.Equal("house_forge_1", GetVisualId("house_forge"));

            AsyncServices.Http = server;
            game.GetService<UIMessenger>().RaiseEvent(new UIMessage("PlayerDataUpdated"));
            game.Wait(Moment);
            Assert.Equal("house_forge_2", GetVisualId("house_forge"));
        });

    [Fact]
    public void In_winter_snow_lies_on_a_new_building() =>
        PlaySession.Middle.Run(game =>
        {
            var forge = game.GetService<PlayerHouses>().Forge;
            var configs = game.GetService<SpecialReactiveProperty<ClientConfigs>>().Value;
            configs.CityConfig = new() { CurrentCityStyle = "winter", CityStyles = configs.CityConfig.CityStyles };
            game.Tap("Forge")
                .Tap("Upgrade")
                .Wait(TimeSpan.FromHours(1))
                .WaitForIdle()
                .TapWithoutWaiting("Finish")
                .Pair.Step(28);
            game.SaveScreenshot("Houses 17 dust.png").Wait(Moment).CheckScreen("Houses 18 snow");
            Assert.All(
                City.GetHouseView(forge.Type).Object.GetComponentsInChildren<MeshRenderer>(),
                part => Assert.Equal(1, part.Material.GetFloat("_SnowEnable"))
            );
        });

    [Fact]
    public void Countdowns_follow_the_server_on_a_device_that_is_a_day_ahead()
    {
        using var pair = new ClientServerPair();
        Clock.WallClock = new WrongClock(pair.Server.Time, TimeSpan.FromDays(1)); // Until the pair is disposed of.
        var houses = SavedGame.Get("middle").Load(pair).StartGame().Wait(Moment).GetService<PlayerHouses>();
        int secondsLeft = pair.RunTurn(turn =>
            turn.Account.FindHouse("house_garden").UpgradeTimeEnd - (int)turn.UnixNow
        );
        Assert.InRange(houses.Garden.RemainingSeconds, secondsLeft - 1, secondsLeft + 1);

        // If a day had passed, the mine would be full.
        Assert.InRange(houses.Mine.ExtractedResource.CountReactive.Value, 1, GetProductionLimit(houses.Mine) - 1);
    }
}
