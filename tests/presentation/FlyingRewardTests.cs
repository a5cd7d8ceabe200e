/*
 * Launches rewards from a FlyItemComponent in the real town and checks the icons, badges, sounds
 * and callback of the flight. The constructor loads the launcher and starts recording sounds; a
 * test then creates an item and a start, launches them and steps the game. Icons and badges are
 * children of the FlyResourceSpawner, which keeps them inactive after use, so an active child is
 * one in flight. CreateStart ties the end of a flight to _arrivals, which tests wait for.
 */
namespace Korvo.Tests.Presentation;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>Rewards that fly from the middle of the real town.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FlyingRewardTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().StartGame();
    readonly Driver _game;
    readonly FlyItemComponent _fly;
    readonly List<string> _sounds = [];
    int _arrivals;

    public FlyingRewardTests()
    {
        // The town must be idle before the launcher is placed below its screen. The sounds are
        // subscribed to last, which keeps those of the start out of the list.
        _game = new Driver(_pair).WaitForIdle();
        var launcher = ResourceManager.Instance.Instantiate("Fly", new(View.Find("TownScreenView").Transform));
        _pair.WaitUntil(() => launcher.Handle.IsDone, "the launcher");
        _fly = launcher.Handle.Result.GetComponent<FlyItemComponent>();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<PlayAudioEventSignal>(signal => _sounds.Add(signal.EventReference.Path));
    }

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Returns the children of the spawner by the start of their name, in flight or not. It needs a
    /// living spawner, since the index fails on an empty result.
    /// </summary>
    static SceneObject[] GetPooledObjects(string template) =>
        [
            .. SceneObject
                .FindActiveComponents<FlyResourceSpawner>()[0]
                .Transform.Children.Select(child => child.Object)
                .Where(o => o.Name.StartsWith(template)),
        ];

    static SceneObject[] GetFlyingObjects(string template = "Flying") =>
        [.. GetPooledObjects(template).Where(o => o.ActiveSelf)];

    ItemBase CreateItem(string id, long count, ItemType type = ItemType.COIN) =>
        _pair.GetService<ItemFactory>().GetItem(type.Of(id, count), null);

    /// <summary>
    /// The callback reports a whole flight and not a single icon, so _arrivals grows by one per
    /// launch.
    /// </summary>
    StartPointData CreateStart(bool isDoubled = false, bool isRarer = false)
    {
        var start = _fly.CreateStartPointData(_fly.Object.Rect);
        start.IsRewardDoubled = isDoubled;
        start.IsRarityIncreased = isRarer;
        start.OnAnimationComplete = () => _arrivals++;
        return start;
    }

    /// <summary>
    /// Writes the field "item" of the launcher's collection in the way authored data is applied. It
    /// affects the launches that follow, so it has to be called before them.
    /// </summary>
    void SetIconTemplate(string template) =>
        new Setting(
            AuthoredMembers.GetForType(typeof(PrefabsCollection)).FindMember("item"),
            new ContentReference(template)
        ).Apply(_fly.GetPrefabsCollection(), []);

    /// <summary>
    /// Each icon must have its centre within 2 units of the centre of some visible object with that
    /// name. An empty sequence passes, so this says nothing about the number of icons.
    /// </summary>
    static void AssertLandedOn(string what, IEnumerable<SceneObject> icons) =>
        Assert.All(
            icons,
            icon =>
                Assert.Contains(
                    Screen.FindObjects(what),
                    place =>
                        Vector2.Distance(Engine.GameFixture.GetCenter(icon), Screen.GetVisibleRect(place).Center) < 2
                )
        );

    /// <summary>
    /// At most 10 icons fly for a plain reward. Doubling adds half of them, rounded down: 10 become
    /// 15, 3 become 4, and 1 stays 1. A raised rarity adds 10 better icons to the 10 plain ones,
    /// and with both bonuses 10 of the 15 are better.
    /// </summary>
    [Theory]
    [InlineData(25, false, false, 10, 0, 10)]
    [InlineData(25, true, false, 15, 0, 10)]
    [InlineData(25, false, true, 20, 10, 10)]
    [InlineData(25, true, true, 15, 10, 10)]
    [InlineData(3, true, false, 4, 0, 3)]
    [InlineData(1, true, false, 1, 0, 1)]
    public void Flying_icons_show_bonus_badges_and_all_return_to_the_pool(
        int amount,
        bool isDoubled,
        bool isRarer,
        int icons,
        int better,
        int arriving
    )
    {
        // The second item is the rarer one, and its gem picture is how the better icons are
        // counted below.
        _fly.CreateFlyingItem(CreateItem("soft", amount), CreateItem("hard", amount), CreateStart(isDoubled, isRarer));
        // Pictures load over several frames. The two further steps after the first picture let the
        // others follow before anything is counted.
        _pair
            .WaitUntil(
                () => GetFlyingObjects().Any(icon => icon.GetComponentInChildren<Image>().Sprite != null),
                "the icons"
            )
            .Step(2);
        Assert.Equal(icons, GetFlyingObjects().Length);
        Assert.Equal(
            better,
            GetFlyingObjects().Count(icon => icon.GetComponentInChildren<Image>().Sprite.Name == "gem")
        );
        // The pattern matches exactly one badge, so neither a missing nor a second one passes when
        // the bonus is set.
        Assert.Equal(isDoubled, GetFlyingObjects("DoubledBadge") is [_]);
        Assert.Equal(isRarer, GetFlyingObjects("RarerBadge") is [_]);
        for (int i = 1; i <= 3 && amount == 25; i++)
            _game.Wait(0.24).SaveScreenshot($"Flying {isDoubled} {isRarer} {i}");

        _pair.WaitUntil(() => _arrivals > 0, "the arrival");
        Assert.Empty(
            GetFlyingObjects().Concat(GetFlyingObjects("DoubledBadge")).Concat(GetFlyingObjects("RarerBadge"))
        );
        // Inactive icons keep their last position, so the landing place can still be read. Of the
        // 15 icons of a doubled reward, the last 10 in the pool are compared with the counter.
        AssertLandedOn("coin", GetPooledObjects("Flying").TakeLast(arriving));
        // Gives a second, unwanted callback the time to show up.
        _pair.Step(100);
        Assert.Equal(1, _arrivals);
    }

    [Theory]
    [InlineData(60, 590)] // where the craft slots are
    [InlineData(1240, 20)]
    public void The_badges_of_flying_icons_stay_inside_the_screen(int x, int y)
    {
        // Moves the launcher close to an edge, where a badge placed around it would reach beyond
        // the window.
        _fly.Object.Rect.Position = UiSpace.ToWorld(new(x, y));
        _fly.CreateFlyingItem(
            CreateItem("soft", 8),
            otherRarityItem: CreateItem("hard", 8),
            CreateStart(isDoubled: true, isRarer: true)
        );

        var seen = new HashSet<string>();
        // The check sits inside the polled condition and so follows the badges along their whole
        // way, not just at the end.
        _pair.WaitUntil(
            () =>
            {
                var badges = GetFlyingObjects("DoubledBadge").Concat(GetFlyingObjects("RarerBadge"));
                // A badge that is almost transparent may still lie outside.
                foreach (var badge in badges.Where(badge => badge.GetComponent<CanvasGroup>().Alpha > 0.1f))
                {
                    AssertIsInsideWindow(badge.Rect);
                    seen.Add(badge.Name);
                }
                return _arrivals > 0;
            },
            "the arrival"
        );
        // Proves that both badges were examined. Without it, the test would pass if none had ever
        // become visible.
        Assert.Equal(2, seen.Count);

        static void AssertIsInsideWindow(RectTransform rect)
        {
            // Two opposite corners are enough for a rectangle that is not rotated.
            foreach (var corner in new[] { rect.LocalRect.Min, rect.LocalRect.Max })
                Assert.True(Screen.Window.Contains(UiSpace.ToScreen(rect.ToWorld(new(corner, 0)))));
        }
    }

    /// <param name="bursts">Whether the icons burst apart first. It must not change where they land.</param>
    /// <param name="counter">The object on which the icons land.</param>
    /// <param name="sounds">The sound at the start and, only for a single icon, the one at its arrival.</param>
    [Theory]
    [InlineData("soft", 1, false, "coin", "coins collected")]
    [InlineData("hard", 7, true, "gem", "gems")]
    [InlineData("food", 1, true, "bread", "collect collected")]
    [InlineData("wood", 2, false, "storage", "collect")]
    public void Flying_icons_land_on_their_counter_with_the_right_sound(
        string id,
        int count,
        bool bursts,
        string counter,
        string sounds
    )
    {
        // The second time, the icons come from the pool.
        for (int round = 1; round <= 2; round++)
        {
            var item = CreateItem(id, count);
            var start = CreateStart();
            start.IsImprovedBurst = bursts;
            _fly.CreateFlyingItem(item, otherRarityItem: item, start); // The rarity is not raised.
            // The count is not reset between the rounds, so the second flight ends at 2.
            _pair.WaitUntil(() => _arrivals == round, "the last icon"); // Only this one is reported.

            AssertLandedOn(counter, GetPooledObjects("Flying"));
            // Still the same number after the second round, which shows that the icons were used
            // again and not created anew.
            Assert.Equal(count, GetPooledObjects("Flying").Length);
            Assert.Equal(sounds, string.Join(' ', _sounds));
            // Lets the second round be compared with the same expected sounds.
            _sounds.Clear();
        }
    }

    [Fact]
    public void The_caller_can_choose_picture_target_and_number_of_the_icons()
    {
        // More than the usual 10 icons, and the launch below asks for 13, so a result of 12 can
        // come only from the chosen limit.
        const int maxCount = 12;
        const string picture = "bolt";
        SetIconTemplate("FlyingObject");
        var target = Screen.FindObjects("menu-clan")[0].Rect;
        var start = CreateStart();
        start.OverrideTargetTransform = target;
        start.ScaleToTargetSize = true;
        start.OverrideMaxCount = true;
        start.MaxCount = maxCount;
        _fly.CreateFlyingItemObject(new FlyObjectData { Icon = picture, Count = maxCount + 1 }, start);
        _pair.WaitUntil(() => _arrivals > 0, "the arrival");

        var icons = GetPooledObjects("Flying");
        Assert.Equal(maxCount, icons.Length);
        // ScaleToTargetSize makes the icons end with the size of the target.
        Assert.All(icons, icon => Assert.Equal(target.Size, icon.Rect.Size));
        Assert.All(icons, icon => Assert.Equal(picture, icon.GetComponentInChildren<Image>().Sprite.Name));
        AssertLandedOn("menu-clan", icons);
        // A problem that the game merely logs would not fail the test by itself.
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    [Fact]
    public void Gear_and_heroes_can_fly()
    {
        var hero = _pair.GetService<UnitStorage>().GetBattleUnitByTemplateId("hero_5");

        // Each screen of the game sets the template that fits its rewards.
        SetIconTemplate("FlyingSlot");
        _fly.CreateFlyingItem(hero.ItemBySlot(ArtifactSlot.MAIN_HAND));
        // The template changes without a step in between, so the launch of the weapon must already
        // have taken its own.
        SetIconTemplate("FlyingUnit");
        _fly.CreateFlyingItem(hero);

        _game.Wait(0.6).CheckScreen("Flying gear"); // Both are still on their way.
        var heroIcon = Assert.Single(GetFlyingObjects("FlyingUnit"));
        Assert.NotNull(heroIcon.GetComponentInChildren<RawImage>().Texture);
        Assert.Single(GetFlyingObjects("FlyingSlot"));
        // Both template names begin with "Flying", so this counts the two icons together and rules
        // out a third.
        Assert.Equal(2, GetFlyingObjects().Length);
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    [Theory]
    [InlineData("soft", ItemType.COIN, true)]
    [InlineData("premium", ItemType.PREMIUM, false)]
    public void An_item_only_flies_if_it_has_a_counter(string id, ItemType type, bool hasCounter)
    {
        _fly.CreateFlyingItem(CreateItem(id, 1, type));
        _pair.Step(20); // A flight takes longer.
        // The icon with a counter must still be under way at this point, while the other must not
        // have appeared at all.
        Assert.Equal(hasCounter ? 1 : 0, GetFlyingObjects().Length);
    }

    [Fact]
    public void The_flying_icon_of_a_worker_shows_the_workers_portrait()
    {
        SetIconTemplate("FlyingWorker");
        var worker = _pair.GetService<UnitStorage>().FreeWorkers.First();
        _fly.CreateFlyingItem(worker);
        _game.Wait(0.4).CheckScreen("Flying worker"); // halfway through the flight
        // The portrait is found on the screen by the name of the worker's avatar.
        Assert.Single(Screen.FindObjects(worker.Avatar));
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    /// <summary>
    /// With a count of 0 no frame passes, so the callback has to run within the launch itself. With
    /// the unknown icon it runs after the load has failed.
    /// </summary>
    [Theory]
    [InlineData(0, "FlyingItem", 0)]
    [InlineData(5, "NoSuchIcon", 10)] // Loading the icon takes some frames.
    public void The_callback_runs_even_if_no_icon_can_fly(int count, string icon, int frames)
    {
        SetIconTemplate(icon);
        // Only the unknown icon is allowed to cause faults. In the other case they still count as
        // errors.
        _pair.ExpectsFaults = icon == "NoSuchIcon";
        int calls = 0;
        var start = CreateStart(isDoubled: true); // A doubled reward also has a badge, which must not stay either.
        start.OnAnimationComplete = () => calls++;

        _fly.CreateFlyingItem(CreateItem("soft", count), otherRarityItem: null, start);
        _pair.Step(frames);

        Assert.Equal(1, calls);
        Assert.Empty(GetFlyingObjects().Concat(GetFlyingObjects("DoubledBadge")));
    }

    /// <summary>The icons of a doubled reward fly to a badge first, and then to their counter.</summary>
    [Theory]
    [InlineData(0)] // The icons are still loading.
    [InlineData(10)] // They fly to the badge.
    [InlineData(35)] // Some already fly on to the counter.
    public void Flying_icons_disappear_with_their_scene(int frames)
    {
        _fly.CreateFlyingItem(CreateItem("soft", 10), otherRarityItem: null, CreateStart(isDoubled: true));
        // The number of steps picks the stage of the flight in which the scene goes away.
        _pair.Step(frames);

        // The icons belong to this object of the scene.
        SceneObject.FindActiveComponents<FlyResourceSpawner>()[0].Object.Destroy();
        _pair.Step(100);

        // Searches the components of all active objects, because GetPooledObjects needs the
        // spawner that was just destroyed.
        Assert.DoesNotContain(
            SceneObject.FindActiveComponents<UICarouselPoolMediator>(),
            icon => icon.Name.StartsWith("Flying")
        );
        // A flight that is cut off does not count as an arrival, so its callback must not run.
        Assert.Equal(0, _arrivals);

        // Now nothing can fly any more. This causes no error, and nothing arrives.
        _fly.CreateFlyingItem(CreateItem("soft", 10), CreateStart());
        _pair.Step(100);
        Assert.Equal(0, _arrivals);
    }
}
