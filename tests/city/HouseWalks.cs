/*
 * Plays the client's town by tapping, dragging and moving time, then compares what the scene shows
 * with the models behind it. Most tests start from a saved state chosen through Walk and work
 * inside a lambda that receives the Driver: Act and Give change the account, while Rest and Wait
 * let the client catch up before anything is asserted. The scene and statics such as Lanes.Http
 * and Clock.Source are shared by the whole process, so the class joins the OneClient collection,
 * whose tests don't run side by side. A test that swaps a lane therefore puts it back.
 */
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

/// <summary>The player and his buildings, by taps.</summary>
[Collection(nameof(OneClient))]
public sealed class HouseWalks
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Resolved anew at each use, so no test holds a view of a scene that is gone. It needs the
    /// SceneCanvas, so the town must be loaded first.
    /// </summary>
    static CityView City => SceneObject.Find("SceneCanvas").Scene.Container.Resolve<CityView>();

    /// <summary>
    /// The model that stands in the scene, such as "house_garden_0" for the garden at level 0. It
    /// can lag behind the player's data while a model loads or when its download failed.
    /// </summary>
    static string Shown(string building) => City.CreatedHouses[building].VisualId;

    static bool HasScaffold(string building) =>
        City.GetHouseView(building).Object.FindBelow("Scaffold").ActiveInHierarchy;

    /// <summary>
    /// Rests after the grant, so callers can read the new amounts or tap a button that needs them
    /// straight away.
    /// </summary>
    static void Give(Driver game, params ShortItemDto[] things) =>
        game.Act(turn => turn.GrantBeyondLimits(things)).Rest();

    [Fact]
    public void The_town_hall_is_raised_and_brings_streets_and_a_worker() =>
        Walk.New.Through(game =>
        {
            Assert.Equal(12, City.CreatedHouses.Count);
            Assert.Equal("house_garden_0", Shown("house_garden"));
            // With 300 coins gone the upgrade is too dear, which opens the refusal first. The 500
            // given after Cancel make the same upgrade affordable.
            game.Act(turn => turn.Pay(ItemType.COIN.Of("soft", 300))).Rest();
            game.See("Houses 1 new town")
                .Tap("Town hall")
                .See("Houses 2 town hall")
                .Tap("too-dear")
                .Expect("building.too_dear_text".Translate())
                .Tap("Cancel");

            Give(game, ItemType.COIN.Of("soft", 500));
            // One minute here and four below make up the five of the upgrade: in between it can
            // still be hurried, afterwards it is ready.
            game.Tap("Upgrade").Wait(TimeSpan.FromMinutes(1)).Rest().Expect("Finish now").See("Houses 3 being raised");
            Assert.True(HasScaffold("house_townhall"));
            game.Back().Wait(TimeSpan.FromMinutes(4)).Rest().Expect("Ready!").See("Houses 4 ready");
            // Time alone doesn't change the model. It stays at level 1 until Finish is tapped, and
            // only then do the town hall and the terrain both show 2.
            Assert.Equal("house_townhall_1", Shown("house_townhall"));

            game.Tap("Town hall").Tap("Finish").Expect("Old Perrin").See("Houses 5 new worker");
            game.Wait(Moment).Tap("640,660").Wait(Moment).Rest();
            game.Wait(Moment).See("Houses 6 raised");
            Assert.Equal("house_townhall_2", Shown("house_townhall"));
            Assert.Equal("house_terrain_2", Shown("house_terrain"));
            Assert.False(HasScaffold("house_townhall"));
            // The new model replaced the one that was tapped, so it has to take over the layer of
            // the selected building.
            Assert.Equal("SelectedBuilding", Names.LayerName(City.GetHouseView("house_townhall").Object.Layer));
            // Compares whole sequences, so this fixes the number of seats at three as well as
            // their being taken.
            Assert.Equal([true, true, true], game.Get<UnitStorage>().TownhallWorkers.Select(seat => seat.IsBusy));
            // Still twelve, as at the start: a replaced model left in the scene would be counted
            // beside its successor.
            Assert.Equal(12, SceneObject.FindAll<CityHouseView>().Length);
        });

    /// <summary>
    /// Closes the welcome with Back, where the walk above taps a point of the screen. The seats
    /// must come out the same either way.
    /// </summary>
    [Fact]
    public void A_new_worker_has_his_place_also_when_the_back_button_ends_his_welcome() =>
        Walk.New.Through(game =>
        {
            game.Tap("Town hall").Tap("Upgrade").Back().Wait(TimeSpan.FromMinutes(5)).Rest();
            game.Tap("Town hall").Tap("Finish").Expect("Old Perrin").Wait(Moment).Back().Wait(Moment).Rest();
            game.Expect("Free workers");
            Assert.Equal([true, true, true], game.Get<UnitStorage>().TownhallWorkers.Select(seat => seat.IsBusy));
        });

    [Fact]
    public void Hurrying_asks_first_and_takes_the_gems_that_it_shows() =>
        Walk.Middle.Through(game =>
        {
            Assert.True(HasScaffold("house_garden"));
            // Worked out before the tap, from the price the model gives now, so that the gems
            // really taken are held against the price that was offered.
            long left = game.Has("hard") - game.Get<PlayerHouses>().Garden.ForceUpgradePrice[0].ItemCount;
            game.See("Houses 7 middle town")
                .Tap("Garden")
                .Tap("Finish now")
                .See("Houses 8 hurry")
                .Tap("Spend")
                .Wait(Moment)
                .Rest();
            Assert.Equal("house_garden_3", Shown("house_garden"));
            Assert.Equal(left, game.Has("hard"));
        });

    [Fact]
    public void A_boost_that_cannot_be_paid_says_so_also_to_who_wants_no_questions() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Act(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.Count("hard"))));
            // While this timeout runs the purchase isn't confirmed first, so the tap on the boost
            // goes straight to payment. The gems were all paid away above, and the refusal must
            // still appear.
            game.Get<TimeoutsStorage>().Start(TimeoutType.UseRuby, 60);
            game.Tap("Town hall").Tap("bolt").Tap(Goods.Tag("town_boost")).Read("error_no_money".Translate());
        });

    [Fact]
    public void The_arrows_lead_past_all_eleven_buildings() =>
        Walk.Middle.Through(game =>
        {
            game.Tap("Town hall");
            var previous = Driver.PlaceOf("previous");
            var next = Driver.PlaceOf("next");
            // Eleven steps back give a good start whether the arrows stop at the first building or
            // go round: eleven readings forwards then meet each building once.
            for (int i = 0; i < 11; i++)
                game.Tap(previous);
            List<string> seen = [];
            for (int i = 0; i < 11; i++)
            {
                // Read before the step to the next one, so the building at the start is counted
                // too.
                seen.Add(game.Get<CacheDataController>().GetData<CityHouse>("SelectedHouse").Type);
                game.See($"Houses {seen[^1]}");
                Assert.Empty(Sight.Flaws());
                game.Tap(next);
            }
            Assert.Equal(11, seen.Distinct().Count());
        });

    /// <summary>
    /// Two kinds of waiting: the workshop names a level and must offer no Build button, while the
    /// garden names a mission and its button leads to the map.
    /// </summary>
    [Fact]
    public void A_plot_says_what_it_waits_for() =>
        Walk.New.Through(game =>
        {
            game.Tap("Workshop").Expect("Level 3").See("Houses 9 plot");
            Assert.Empty(Sight.Find("Build"));
            game.Back();
            game.Tap("Garden").See("Houses 10 locked").Tap("Win a mission first").Wait(Moment);
            // On the map, and in the mission's panel.
            Assert.Equal("MapScreenNode", Sight.Node);
            Assert.Equal(2, Sight.Find("Sheep in Trouble").Count());
        });

    [Fact]
    public void A_bubble_gives_once_and_turns_red_without_room() =>
        Walk.New.Through(game =>
        {
            var sawmill = game.Get<PlayerHouses>().Sawmill;
            // A bubble is tied to its house by the data model above it in the scene. Single also
            // fails if the sawmill has no bubble or more than one.
            var bubble = SceneObject
                .FindAll<ExtractedResourceBubbleDataView>()
                .Single(view => view.Object.GetUp<SubDataViewModel>().Object == sawmill);
            // Kept as a point, because the bubble is hidden once it is emptied and the same spot
            // is tapped again a day later.
            var place = Driver.PlaceOf(bubble.Object.FindBelow("bubble"));
            long wood = game.Has("wood");
            long stored = sawmill.ExtractedResource.CountReactive.Value;
            // No rest between the two touches, so the second comes before the first has settled.
            // The stored wood may be added only once.
            game.Touch(place).Touch(place).Rest();
            Assert.Equal(wood + stored, game.Has("wood"));
            Assert.False(bubble.Object.FindBelow("bubble").ActiveSelf);

            long most = game.Get<PlayerLimits>().GetResourceLimit("wood");
            // Fills the store exactly to its limit: with a limit of 1000 and 400 in hand, 600 are
            // given. Not one piece more then fits.
            Give(game, ItemType.COIN.Of("wood", most - game.Has("wood")));
            game.Wait(TimeSpan.FromHours(24))
                .Rest()
                .Tap(place)
                .Expect("notifications.inventory_is_full".Translate())
                .See("Houses 11 no room");
            Assert.Equal(most, game.Has("wood"));
            // The refused tap must cost nothing: after a day the sawmill is at its maximum, the
            // second number of CountData, and stays there.
            Assert.Equal(sawmill.ExtractedResource.CountData.Value[1], sawmill.ExtractedResource.CountReactive.Value);
        });

    [Fact]
    public void A_bubble_under_the_craft_slots_is_reached_by_its_marker() =>
        Walk.Late.Through(game =>
        {
            var mine = game.Get<PlayerHouses>().Mine;
            var ore = game.Has("ore");
            var bubble = SceneObject
                .FindAll<ExtractedResourceBubbleDataView>()
                .Single(view => view.Object.GetUp<SubDataViewModel>().Object == mine);
            game.Drag(new Vector2(900, 620), new Vector2(300, 620));
            SceneObject.Find("rack").Rect.SizeDelta += new Vector2(200, 0); // else the slots end just before it
            game.Wait(Moment).See("Houses 20 covered");
            var place = Driver.PlaceOf(bubble.Object.FindBelow("bubble"));
            // More than one marker can be on the screen, so the one nearest to the mine's bubble
            // is taken as its own.
            var marker = Sight.Find("marker").MinBy(marker => Vector2.Distance(Driver.PlaceOf(marker), place));
            game.Tap(marker).Wait(Moment).See("Houses 21 uncovered");
            Assert.DoesNotContain(marker, Sight.Find("marker"));
            // Looked up again rather than tapped at the earlier place, since the marker has moved
            // the view and the bubble with it.
            game.Tap(bubble.Object.FindBelow("bubble"));
            Assert.True(game.Has("ore") > ore);
        });

    [Fact]
    public void Workers_are_dragged_to_their_work_and_back() =>
        Walk.New.Through(game =>
        {
            var forge = game.Get<PlayerHouses>().Forge;
            // Read before the drag, because Efficiency includes the worker afterwards. If the
            // forge has 100 and the smith 20, the screen and the model must both say 120.
            int alone = forge.Efficiency;
            int smith = game.Get<UnitStorage>().GetWorker("worker_1").EfficiencyWithoutBoost;
            game.Tap("Town hall").Tap("Workers").Drag("face_worker_1", "Forge").Expect($"{alone + smith}");
            // The forge's place is taken by now, so the second worker is refused and the sum stays
            // as it was.
            game.Drag("face_worker_2", "Forge")
                .Expect("error_no_place_for_worker".Translate())
                .See("Houses 13 workers");
            Assert.Equal(alone + smith, forge.Efficiency);

            game.Wait(12).Tap("face_worker_1").Expect("Jorn").See("Houses 14 worker").Back();
            // Dropping him on a face in the list takes him off the forge, which falls back to its
            // own efficiency.
            game.Drag("face_worker_1", "face_worker_2");
            Assert.Equal(alone, forge.Efficiency);
            game.Tap("Forge").See("Houses 14 from the list").Back();
            Assert.Equal("TownHallScreenNode", Sight.Node);
        });

    [Fact]
    public void The_town_hall_is_marked_while_workers_stand_idle() =>
        Walk.New.Through(game =>
        {
            Assert.Single(Sight.Find("IdleWorkersMark"));
            game.Tap("Town hall")
                .Tap("Workers")
                .Drag("face_worker_1", "Forge")
                .Drag("face_worker_2", "Sawmill")
                .GoHome();
            Assert.Empty(Sight.Find("IdleWorkersMark"));
        });

    [Fact]
    public void A_scroll_changes_the_speed_without_the_client_asking_for_the_state() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var farm = game.Get<PlayerHouses>().Farm;
            int asked = 0;
            game.Get<GameMessenger>()
                .Subscribe<Korvo.Core.Signals.RequestToServerSignal>(signal =>
                    asked += signal.RequestName == Remote.RemoteEventName.player_state_force ? 1 : 0
                );
            Give(game, ItemType.MODIFIER.Of("haste_1"));
            // The scroll shows only in the boosted value, 300 above Efficiency. After 31 minutes
            // it has run out and the two are equal again.
            Assert.Equal(farm.Efficiency + 300, farm.BoostedModifiedEfficiency);
            game.Wait(TimeSpan.FromMinutes(31));
            Assert.Equal(farm.Efficiency, farm.BoostedModifiedEfficiency);
            Assert.Equal(0, asked);

            // One request has two signals. The houses of a viewed player never ask.
            game.Pair.Get<PlayerHouses>("Public").Set([new() { ID = "house_forge_1", CraftEffective = 1 }]);
            game.Get<Formulas>().UpdateModifiers([]);
            Assert.Equal(0, asked);
            // Makes the farm's stored efficiency disagree with the calculated one, which
            // UpdateModifiers answers by asking for the state. The second call comes while that
            // request is under way and must not send another: one request counts 2, two would
            // count 4.
            farm.UpdateEfficiency(1);
            game.Get<Formulas>().UpdateModifiers([]);
            game.Get<Formulas>().UpdateModifiers([]);
            game.Rest();
            Assert.Equal(farm.ModifiedEfficiency, farm.Efficiency);
            Assert.Equal(2, asked);

            // Also after an answer was lost with the connection.
            farm.UpdateEfficiency(1);
            game.Get<Formulas>().UpdateModifiers([]);
            // Cuts the connection while a request is open. The next disagreement must be able to
            // ask again, or the farm would keep the wrong value.
            game.Pair.Server.CutConnections();
            game.Settle();
            farm.UpdateEfficiency(1);
            game.Get<Formulas>().UpdateModifiers([]);
            // Arguments are evaluated from left to right, so the expected value is read before
            // Rest brings the answer and the efficiency after it.
            Assert.Equal(farm.ModifiedEfficiency, game.Rest().Get<PlayerHouses>().Farm.Efficiency);
        });

    [Fact]
    public void The_next_level_promises_more_than_there_is_now_also_with_research_and_boosts() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Research and the boost raise today's speed and capacity. A promise worked out from
            // bare level values could then fall below what the player already has.
            game.Act(turn =>
                turn.Grant(
                    new[] { "tech_mining", "tech_farming", "tech_forestry", "tech_herbalism", "tech_cellars" }
                        .Select(id => ItemType.TECH.Of(id, 2))
                        .Append(ItemType.MODIFIER.Of("boost_sawmill"))
                )
            );
            var stores = game.Rest().Get<PlayerHouses>().AllHouses.FindAll(house => house.ExtractedResource != null);
            // Assert.All passes on an empty list, so this makes sure that there is something to
            // compare.
            Assert.NotEmpty(stores);
            Assert.All(
                stores,
                house =>
                {
                    var gains = house.BuildingUpgradeRewards;
                    var pace = gains.OfType<ExtractedResourceProductivityRewardItem>().First();
                    var room = gains.OfType<ExtractedResourceLimitRewardItem>().First();
                    Assert.True(pace.NewProductivity > house.ExtractedResource.Speed, house.ID);
                    Assert.True(room.ExtractedResourceLimit > house.ExtractedResource.CountData.Value[1], house.ID);
                }
            );
        });

    [Fact]
    public void The_master_of_a_new_building_can_be_met_at_once() =>
        Walk.New.Undrawn.Through(game =>
        {
            // Enough for two new levels, each with its own window to close by "Go on". The
            // workshop's plot, which asks for level 3, can then be built on.
            Give(game, ItemType.EXP.Of("exp", 200));
            game.Tap("Go on").Rest().Tap("Go on").Rest();
            game.Tap("Workshop").Tap("Build").Wait(12).Tap("Finish").Wait(Moment).Tap("Madame Bodkin").Rest();
            Assert.Equal("MasterDetailsPopupNode", Sight.Node);
        });

    [Fact]
    public void The_master_tells_of_his_next_level() =>
        Walk.New.Through(game =>
            game.Tap("Forge").Tap("master").Expect("At level 2").Expect("+40").See("Houses 15 master")
        );

    [Fact]
    public void A_building_leads_to_its_recipes() =>
        Walk.New.Undrawn.Through(game =>
        {
            game.Tap("Sawmill").Tap("Craft");
            var tab = game.Get<CacheDataController>()
                .GetData<Korvo.Game.Craft.TownHallBuilding>("CraftSelectedBuilding");
            // The screen alone doesn't tell whose recipes are open, so the selected building is
            // checked too.
            Assert.Equal("CraftScreenNode", Sight.Node);
            Assert.Equal("house_sawmill", tab.House.Type);
        });

    [Fact]
    public void The_shade_over_the_town_makes_way_for_that_of_a_building() =>
        Walk.New.Undrawn.Through(game =>
        {
            float Shade() =>
                View
                    .Live.Single(view => view.ViewName == "CityVignetteScreenView")
                    .Object.FindBelow("shade")
                    .Get<CanvasGroup>()
                    .Alpha;
            var seen = new List<float> { Shade() };
            game.Tap("Forge").Rest();
            seen.Add(Shade());
            game.Back().Rest();
            // The last value is read here, after Back: full shade in the town, none while the
            // forge is open, full again.
            Assert.Equal([1, 0, 1], [.. seen, Shade()]);
        });

    [Fact]
    public void New_levels_wait_for_the_town_and_are_celebrated_one_by_one() =>
        Walk.New.Through(game =>
        {
            game.Tap("Forge");
            Give(game, ItemType.EXP.Of("exp", 200));
            // Experience that arrives while a building is open must not interrupt it. Both
            // celebrations wait for Back and then follow one another.
            Assert.Equal(BaseBuildingScreenView.NodeName, Sight.Node);
            game.Back().Expect("+100").Tap("Go on").Expect("+150").See("Houses 16 new level").Tap("Go on");
            Assert.Equal(Driver.Town, Sight.Node);
        });

    [Fact]
    public void A_missing_model_is_told_once_and_states_during_a_load_start_no_other() =>
        Walk.New.Undrawn.Through(game =>
        {
            game.AllowErrors("nowhere_1");
            // Index 2 holds the look of level 2, the level granted below, so the mine's next model
            // can't be found while the forge's can.
            game.Get<SpecialReactiveProperty<ClientConfigs>>()
                .Value.BuildingsConfig.GetBuilding("house_mine")
                .LevelsData[2]
                .BuildingStyle[0]
                .VisualPref = new("nowhere_1");
            game.Act(turn => turn.Grant(ItemType.BUILD.Of("house_mine", 2), ItemType.BUILD.Of("house_forge", 2)));
            // Announces new player data after each single step, so that some of the announcements
            // fall into the running loads.
            for (int i = 0; i < 8; i++)
            {
                game.Pair.Step();
                game.Get<UIMessenger>().RaiseEvent(new UIMessage("PlayerDataUpdated"));
            }
            // Twelve houses, or one more while an old model and its successor overlap. Loads
            // started again by each announcement could leave more.
            Assert.InRange(SceneObject.FindAll<CityHouseView>().Length, 12, 13);
            game.Wait(Moment);
            Assert.Equal("house_mine_1", Shown("house_mine"));
            Assert.Equal("house_forge_2", Shown("house_forge"));
            // One line for all eight announcements: the missing model isn't reported again each
            // time.
            Assert.Single(game.Pair.Log, line => line.Contains("ERROR"));
        });

    [Fact]
    public void A_ghost_stands_until_the_building_is_downloaded() =>
        Walk.New.Through(game =>
        {
            var garden = game.Get<PlayerHouses>().Garden;
            // A second view with houses of its own, so the garden is spawned afresh instead of
            // replacing the one that stands in the town.
            var city = SceneObject.Find("SceneCanvas").Scene.Container.Create<CityView>();
            var server = Lanes.Http;
            var held = new HeldBack(Lanes.Http);
            // Without an empty cache the model would come from there, and no ghost would be
            // needed.
            ContentSystem.CleanCache(all: true);
            game.Pair.Step(2);
            Lanes.Http = held;
            garden.Level.Value = 1;
            city.SpawnHouse(garden, null);
            game.Wait(0.3).See("Houses 19 ghost");
            var ghost = Assert.IsType<GhostHouseView>(city.GetHouseView(garden.Type));

            Lanes.Http = server;
            game.Rest();
            Assert.Equal("house_garden_1", city.CreatedHouses[garden.Type].VisualId);
            Assert.False(ghost.IsAlive);
            // The level was changed in the walk's own model, not through the server, so it is set
            // back by hand.
            garden.Level.Value = 0;
        });

    [Fact]
    public void A_building_whose_download_failed_comes_with_a_later_state() =>
        Walk.New.Undrawn.Through(game =>
        {
            game.AllowErrors("RESOURCE_SYSTEM");
            var server = Lanes.Http;
            ContentSystem.CleanCache(all: true);
            game.Pair.Step(2);
            Lanes.Http = new InlineHttpLane(_ => new(503, null));
            // It is tried again for a while, and then given up.
            game.Act(turn => turn.Grant(ItemType.BUILD.Of("house_forge", 2))).Wait(20);
            Assert.Equal("house_forge_1", Shown("house_forge"));

            Lanes.Http = server;
            // A working lane alone brings nothing, since the download was given up. The
            // announcement makes the town compare its models with the data and load again.
            game.Get<UIMessenger>().RaiseEvent(new UIMessage("PlayerDataUpdated"));
            game.Wait(Moment);
            Assert.Equal("house_forge_2", Shown("house_forge"));
        });

    [Fact]
    public void In_winter_snow_lies_on_a_new_building() =>
        Walk.Middle.Through(game =>
        {
            var forge = game.Get<PlayerHouses>().Forge;
            var configs = game.Get<SpecialReactiveProperty<ClientConfigs>>().Value;
            // Set before the upgrade, so that the new model is created under the winter style. The
            // known styles are carried over into the new config.
            configs.CityConfig = new() { CurrentCityStyle = "winter", CityStyles = configs.CityConfig.CityStyles };
            // Touch and a counted number of steps instead of Tap and Rest, which could run past
            // the short moment when the dust is seen.
            game.Tap("Forge").Tap("Upgrade").Wait(TimeSpan.FromHours(1)).Rest().Touch("Finish").Pair.Step(28);
            game.Picture("Houses 17 dust.png").Wait(Moment).See("Houses 18 snow");
            Assert.All(
                City.GetHouseView(forge.Type).Object.GetDown<MeshRenderer>(),
                part => Assert.Equal(1, part.Material.GetFloat("_SnowEnable"))
            );
        });

    [Fact]
    public void Countdowns_follow_the_server_on_a_device_that_is_a_day_ahead()
    {
        using var pair = new Pair();
        // Must come before the game is loaded and played, so that the client runs by the wrong
        // clock from its start.
        Clock.Source = new WrongClock(pair.Server.Time, TimeSpan.FromDays(1));
        var houses = SavedGame.Named("middle").Load(pair).Play().Wait(Moment).Get<PlayerHouses>();
        // Taken from the server's own end time and clock. A client trusting its device would be
        // 86400 seconds off, far outside the one second allowed for rounding.
        int left = pair.Act(turn => turn.Account.House("house_garden").UpgradeTimeEnd - (int)turn.UnixNow);
        Assert.InRange(houses.Garden.RemainingSeconds, left - 1, left + 1);
        long shown = houses.Mine.ExtractedResource.CountReactive.Value;
        // A day too many would fill the mine to its maximum, so the amount must lie strictly
        // between nothing and full.
        Assert.InRange(shown, 1, houses.Mine.ExtractedResource.CountData.Value[1] - 1);
    }
}
