/*
 * Runs the real town in play sessions and checks what lives in it: walkers, animals, weather, snow
 * and a liquid. A test changes a service, a setting or a scene component, lets frames pass with
 * Step or WaitForIdle, and then reads the scene again. Without those frames, most checks would
 * still see the old state. The graphics level acts as a switch for walkers and animals in several
 * tests. The test of the shadows needs no session, because it only compares blended Lighting
 * values.
 */
namespace Korvo.Tests.City;

using System.Numerics;
using Citizens;
using Korvo.App;
using Korvo.Buildings.Animals;
using Korvo.CityTraffic;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.CityScene.VFX;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using KorvoGame.CityScene;

/// <summary>People, animals and weather in the real town.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StreetLifeTests
{
    /// <summary>
    /// Levels for the graphics setting. At the low one, walkers stay in the list of the traffic
    /// controller, but their objects are inactive.
    /// </summary>
    const int Low = 1;
    const int High = 3;

    /// <summary>
    /// Searches the scene on every access, so it returns the current component even after a change
    /// of scene. It throws if none is active.
    /// </summary>
    static CityWalkingUnitsController Traffic => SceneObject.FindActiveComponents<CityWalkingUnitsController>()[0];
    static CityWeatherBehaviour Weather => SceneObject.FindActiveComponents<CityWeatherBehaviour>()[0];
    /// <summary>
    /// Copies the positions into a new array, so a stored result stays as it was while the walkers
    /// move on.
    /// </summary>
    static Vector3[] WalkerPositions => [.. Traffic.Walkers.Select(unit => unit.Root.Transform.Position)];

    static void SetGraphics(Driver game, int level) =>
        game.GetService<ClientSettingsController>().ChangeSetting(ClientSettingType.GraphicsLevel, level);

    [Fact]
    public void Citizens_heroes_and_strangers_walk_only_while_the_town_is_visible() =>
        PlaySession.Late.Run(game =>
        {
            SetGraphics(game, High);
            Assert.InRange(Traffic.Walkers.Count(unit => unit.Type == WalkingUnitType.Citizen), 2, 7);
            // Waits for more walkers to arrive, 60 frames at a time, and stops early once there
            // are four. After 25 rounds, three are enough for the check below.
            for (int second = 0; second < 25 && Traffic.Walkers.Count < 4; second++)
                game.Pair.Step(60);
            Assert.InRange(Traffic.Walkers.Count, 3, 8);
            game.CheckScreen("Streets");

            // Among many walkers, there are heroes and strangers. Each hero is there only once.
            Traffic.DestroyAllUnits();
            for (int i = 0; i < 40; i++)
                Traffic.CreateUnit(loadImmediately: true);
            // An empty id marks a walker who is not a hero. With 40 walkers, a count from 1 to 39
            // means that both kinds are present.
            var heroes = Traffic.Walkers.Select(unit => unit.UnitId).Where(id => id != "").ToArray();
            Assert.InRange(heroes.Length, 1, 39);
            Assert.Distinct(heroes);
            // The models have to be loaded before the check. A walker that was destroyed in the
            // meantime is exempt, because it has no model to show.
            game.WaitForIdle();
            Assert.All(
                Traffic.Walkers,
                unit =>
                    Assert.True(
                        unit.IsDestroyed || unit.Root.GetComponentInChildren<MeshRenderer>(),
                        "The walker has no visible model."
                    )
            );

            // A walker without an animator yields null, which counts as not walking instead of
            // causing an exception.
            Assert.Contains(
                Traffic.Walkers,
                unit => unit.Root.GetComponentInChildren<Animator>()?.IsInState("Walk") == true
            );

            game.Tap("Storage");
            var pausedPositions = WalkerPositions;
            game.Pair.Step(30);
            Assert.Equal(pausedPositions, WalkerPositions);
            game.GoBack();
            // There is no Step before this check, because GoBack itself lets frames pass, and they
            // are enough for the walkers to move.
            Assert.NotEqual(pausedPositions, WalkerPositions);

            SetGraphics(game, Low);
            Assert.DoesNotContain(Traffic.Walkers, unit => unit.Root.ActiveSelf);
        });

    [Fact]
    public void Walkers_follow_the_list_of_citizens_and_couriers_keep_their_distance() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The citizen named "unknown" below has no model. The error that is logged for him is
            // expected and must not fail the test.
            game.AllowErrors("Visual id is null");
            SetGraphics(game, Low);
            // Removes the walkers that the session started with, so that index 0 is the rear
            // citizen and index 1 the front one.
            Traffic.DestroyAllUnits();
            // The given ids replace the whole list, so a citizen who is left out disappears from
            // the streets.
            void UpdateCitizens(params string[] ids) =>
                game.GetService<CitizensStorage>()
                    .UpdateCitizens([
                        .. ids.Select(id => new CitizetDto
                        {
                            Id = id,
                            VisualId = id == "unknown" ? id : "citizen_courier",
                        }),
                    ]);

            // A citizen without a model does not appear.
            UpdateCitizens("rear", "unknown", "front");
            game.WaitForIdle();
            Assert.Equal(2, Traffic.Walkers.Count);

            // The one behind slows down until there is enough distance.
            var rear = Traffic.Walkers[0].UnitOnGraph;
            var front = Traffic.Walkers[1].UnitOnGraph;
            // Puts both on one line, five units apart and facing the same way, whatever edges they
            // started on.
            front.SmoothPosition = rear.SmoothPosition + rear.SmoothDir * 5;
            front.SmoothDir = rear.SmoothDir;
            game.Pair.Step();
            // A single frame is enough to slow the rear one to a quarter of his speed. The front
            // one has nobody before him and keeps his full speed.
            Assert.Equal(0.25, Math.Round(rear.SpeedMultiplier, 2));
            Assert.Equal(1, front.SpeedMultiplier);
            var pivot = game.GetService<SpecialReactiveProperty<CityPivotsData>>().Value.PivotsData["rear"];
            Assert.Equal(Traffic.Walkers[0].Root.Transform.Position, pivot.Transform.Position);

            UpdateCitizens("rear");
            game.Pair.Step();
            // It is still the same unit, so an update keeps the walkers of remaining citizens
            // instead of creating them again. With nobody ahead, his speed returns to 1.
            Assert.Equal(rear, Assert.Single(Traffic.Walkers).UnitOnGraph);
            Assert.Equal(1, rear.SpeedMultiplier);

            var citizen = Assert.Single(game.GetService<CitizensStorage>().Citizens);
            Assert.True(citizen.IsInTown);
            // Being in town depends on the pivot object alone: once it is destroyed, the answer
            // changes without another update of the list.
            pivot.Object.Destroy();
            Assert.False(citizen.IsInTown);
        });

    [Fact]
    public void A_new_terrain_level_brings_new_streets_for_the_citizens() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var level = game.GetService<PlayerHouses>().GetHouseByType("house_terrain").Level;
            var before = Traffic.WaypointsMap;
            level.Value = 99; // This level has no streets, so the old ones stay in use.
            game.WaitForIdle();
            // The very same map object must remain, not just an equal one.
            Assert.Same(before, Traffic.WaypointsMap);
            level.Value = 4;
            game.WaitForIdle();
            Assert.True(Traffic.WaypointsMap.Graph.GetEdges().Count() > before.Graph.GetEdges().Count());

            // All citizens are back on the new streets.
            var citizens = game.GetService<CitizensStorage>().Citizens;
            Assert.NotEmpty(citizens);
            // Walkers of other types are left out of the count, because they do not come from the
            // list of citizens.
            Assert.Equal(citizens.Count, Traffic.Walkers.Count(unit => unit.Type == WalkingUnitType.Citizen));

            // The first level brings the first streets back.
            level.Value = 1;
            game.WaitForIdle();
            // The edges are counted instead of comparing the objects, so a map that was built
            // again from the same data passes.
            Assert.Equal(before.Graph.GetEdges().Count(), Traffic.WaypointsMap.Graph.GetEdges().Count());
        });

    [Fact]
    public void Animals_change_their_behaviour_and_appear_only_with_high_graphics() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            SetGraphics(game, High);
            // The search finds only active objects, so it has to run after the switch to high
            // graphics. The array then keeps the animals within reach while they are hidden.
            var animals = SceneObject.FindActiveComponents<AnimalController>();
            Assert.Equal(5, animals.Length);
            // Equal pairs are stored once. An animal seen in states 1, 1 and 2 leaves two pairs,
            // and more than one pair means that it changed its behaviour.
            var seenStates = new HashSet<(AnimalController Animal, int State)>();
            for (int second = 0; second < 25; second++)
            {
                game.Pair.Step(60);
                seenStates.UnionWith(animals.Select(animal => (animal, animal.GetStateHash())));
            }
            Assert.All(animals, animal => Assert.True(seenStates.Count(seen => seen.Animal == animal) > 1));

            // The animals of a hidden house stay hidden when the graphics are changed back.
            var house = animals[0].Object.GetComponentInParent<AnimalsInBuilding>();
            SetGraphics(game, Low);
            house.Show();
            // Low graphics win over a visible house.
            Assert.DoesNotContain(animals, animal => animal.Object.ActiveSelf);
            house.Hide();
            SetGraphics(game, High);
            Assert.False(animals[0].Object.ActiveSelf);
            // The last animal must belong to another house than the first. It shows that the
            // higher level does bring animals back, just not those of the hidden house.
            Assert.True(animals[^1].Object.ActiveSelf);
        });

    [Theory]
    [InlineData(1, 1)] // a single kind of weather never fades
    [InlineData(3, 2)] // each kind fades for longer than the next one lasts
    public void At_most_one_old_weather_effect_fades_out_beside_the_current_one(int kinds, int maxVisible) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Moves the town's own effects far ahead before they are dropped from the list, so
            // that they do not play on beside the test's effects.
            Weather.FxData.ForEach(fx => fx.UpdatePlayFx(1000));
            Weather.FxData.Clear();
            // Each effect lasts 1 and fades for 5. With three kinds, the first would still be
            // fading when the third starts, so all three could be visible if the older one were
            // not cut short.
            for (int id = 0; id < kinds; id++)
                Weather.FxData.Add(
                    new(
                        id,
                        new()
                        {
                            Weight = 1,
                            DurationTimeMin = 1,
                            DurationTimeMax = 1,
                            HideTime = 5,
                        }
                    )
                );

            // In six seconds, the weather changes about five times.
            var visibleCounts = new HashSet<int>();
            var changes = 0;
            for (int frame = 0; frame < 300; frame++)
            {
                game.Pair.Step();
                visibleCounts.Add(Weather.FxData.Count(fx => fx.IsVisible));
                // Between two effects there is a frame in which none is playing, and each such
                // frame counts as one change. The expected range relies on this gap lasting a
                // single frame.
                if (!Weather.IsFxPlaying())
                    changes++;
            }
            // Even in the gaps something stays visible, so the sky is never empty during a change.
            Assert.Equal(1, visibleCounts.Min());
            // The maximum must be reached, not just respected, so with three kinds a fading effect
            // has to overlap the current one at least once.
            Assert.Equal(maxVisible, visibleCounts.Max());
            Assert.InRange(changes, 4, 6);
        });

    [Fact]
    public void Every_weather_is_visible_and_its_lighting_ends_with_it() =>
        PlaySession.Middle.Run(game =>
        {
            var pivots = game.GetService<SpecialReactiveProperty<CityPivotsData>>().Value;
            // Stops the automatic changes and removes the running effects. Otherwise their light
            // would mix with that of the effects created below and spoil the daylight used for
            // comparison.
            Weather.Enabled = false;
            Weather.FxData.ForEach(fx => fx.Dispose());
            var configs = game.GetService<SpecialReactiveProperty<ClientConfigs>>()
                .Value.CityConfig.CityStyles.SelectMany(style => style.WeatherConfigs);
            // The light follows in the next frame, so the normal daylight can only be read after
            // this step.
            game.Pair.Step();
            var day = SceneLight.Current;
            List<Lighting> lightings = [];
            foreach (var config in configs)
            {
                // Disposed at the end of each round, so that the next weather starts without the
                // light of the previous one. The screenshot and the light have to be taken before
                // that.
                using var weather = new WeatherFXData(0, config);
                weather.ShowFx(pivots.Transform, Camera.Main.Transform);
                game.Pair.Step(240);
                game.SaveScreenshot($"{config.FxSpawnData[0].FxAsset}");
                lightings.Add(SceneLight.Current);
            }
            // Different kinds of weather may share a light, but at least three different ones must
            // occur.
            Assert.True(lightings.Distinct().Count() > 2, "The weather does not change the light.");
            game.Pair.Step();
            Assert.Equal(day, SceneLight.Current);
        });

    /// <summary>Drawing all shadows again takes a third of the frame time, so they cannot follow the sun.</summary>
    [Fact]
    public void Shadows_change_direction_once_before_evening_while_they_are_invisible()
    {
        // Gives 49 lightings, because both ends are included: step 0 is day, step 12 is a quarter
        // of the way, and step 48 is dusk.
        const int steps = 48; // Any number that is large enough for a smooth change.
        var lightings = Enumerable
            .Range(0, steps + 1)
            .Select(step => Lighting.Day.Lerp(Lighting.Dusk, (float)step / steps))
            .ToArray();

        // Pairs each lighting with its successor. The assertion fails if the direction never
        // changes as well as if it changes more than once, and returns the two lightings around
        // the change.
        var (before, after) = Assert.Single(
            lightings.Zip(lightings.Skip(1)),
            pair => pair.First.ShadowsFrom != pair.Second.ShadowsFrom
        );
        // A twentieth of the full strength of 1. It applies on both sides of the change, so
        // neither the old nor the new shadows are seen to jump.
        const float hardlyVisible = 0.05f;
        Assert.InRange(before.ShadowStrength, 0, hardlyVisible);
        Assert.InRange(after.ShadowStrength, 0, hardlyVisible);

        // In the evening, they are fully visible again.
        Assert.Equal(Lighting.Dusk.ShadowsFrom, lightings[^1].ShadowsFrom);
        Assert.Equal(1, lightings[^1].ShadowStrength);
    }

    [Fact]
    public void In_winter_snow_lies_on_houses_and_ground() =>
        PlaySession.Middle.Run(game =>
        {
            var city = SceneObject.Find("SceneCanvas").Scene.Container.Resolve<CityView>();
            var winter = game.GetService<SpecialReactiveProperty<ClientConfigs>>()
                .Value.CityConfig.GetStyleById("winter");
            foreach (var house in city.CreatedHouses.Values)
                CityView.TurnOnSnow(house.BuildingScript, winter);
            game.WaitForIdle().CheckScreen("Winter");
            // The value is read from the material of each house, so a house that was missed fails
            // the test. The ground appears in the screenshot.
            Assert.All(
                city.CreatedHouses.Values,
                house =>
                    Assert.Equal(
                        1,
                        house
                            .BuildingScript.Object.GetComponentInChildren<MeshRenderer>()
                            .Material.GetFloat("_SnowEnable")
                    )
            );
        });

    [Fact]
    public void The_liquid_wobbles_even_after_frames_with_zero_time() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var material = SceneObject
                .FindActiveComponents<LiquidShaderController>()[0]
                .Object.GetComponentInChildren<MeshRenderer>()
                .Material;
            // In these frames no time passes, so a speed calculated by dividing by the frame time
            // would be infinite or not a number, and could stay in the wobble for good.
            Clock.TimeScale = 0;
            game.Pair.Step(2);
            // Time has to run again before measuring, since the liquid could not move otherwise.
            Clock.TimeScale = 1;

            float maxWobble = 0;
            for (int frame = 0; frame < 180; frame++)
            {
                game.Pair.Step();
                // The liquid swings to both sides, so the sign is dropped. Math.Max passes NaN on,
                // so a single invalid frame makes the final range check fail.
                maxWobble = Math.Max(maxWobble, Math.Abs(material.GetFloat("_WobbleX")));
            }
            Assert.InRange(maxWobble, 0.01f, 1);
        });
}
