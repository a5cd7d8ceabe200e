/*
 * Exercises the tutorial overlay in a running game, through the frame around a target, the blocker
 * that filters taps, and the pointing hand. Each test gets a Driver from a PlaySession, fetches
 * the overlay from the game's services and activates it before it sets a blocker, selector or
 * hand. It then lets frames or time pass and judges the result by positions, by the screen that a
 * tap opens, or by a picture. Sessions started WithoutWindow take no pictures. The name "test"
 * passed to selectors and hands marks their owner, and only the owner can hide or stop them.
 */
namespace Korvo.Tests.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tutorial;
using Korvo.UI;
using static Korvo.Tutorial.TutorialBubble;
using static Korvo.Tutorial.TutorialObject;

/// <summary>The tutorial's overlay in a running town: its frame, the taps that it allows, and its hand.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class OverlayTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);
    const string Craft = "OpenCraftButton";
    const string CraftNode = "CraftScreenNode";
    const string Town = "TownScreenNode";

    /// <summary>
    /// Reads the property's value at the time of the call, so a caller that keeps the result keeps
    /// that one overlay.
    /// </summary>
    static TutorialObject GetOverlay(Driver game) => game.GetService<SpecialReactiveProperty<TutorialObject>>().Value;

    static SceneObject FindObject(string name) => SceneObject.Find(name);

    /// <summary>The centre of a visible object, in pixels.</summary>
    static Vector2 GetCenter(SceneObject seen) => Tests.Engine.GameFixture.GetCenter(seen);

    /// <summary>
    /// Shows a frame around the named object, with a blocker that lets no button through. The zero
    /// size means that the frame takes its size from the target.
    /// </summary>
    static void ShowFrame(
        Driver game,
        string name,
        SelectorType type,
        string words = "",
        BubblePosition bubble = BubblePosition.RightUp
    )
    {
        var overlay = GetOverlay(game);
        // Activation comes first; the blocker and the selector are then set on an active overlay.
        overlay.Activate(false);
        overlay.SetBlocker(BlockerType.General, []);
        overlay.SetSelector(
            type,
            FindObject(name),
            overrideSize: Vector2.Zero,
            words,
            showBlocker: true,
            showBlockerButton: true,
            bubble,
            ignoreButtonAction: false,
            "test"
        );
        // Gives the frame 20 frames to settle before a caller measures or pictures it.
        game.Pair.Step(20);
    }

    [Fact]
    public void The_tutorial_frame_follows_its_target_at_every_window_size() =>
        PlaySession.Middle.Run(game =>
        {
            ShowFrame(game, Craft, SelectorType.Button, "craft_slot.invitation");
            // The first size comes back at the end, so an error left behind by the wide or the
            // narrow window would show.
            foreach (var (width, height) in new[] { (1280, 720), (1024, 768), (2560, 1080), (1280, 720) })
            {
                game.Resize(width, height).CheckScreen($"Tutorial frame {width}");
                // Single also fails if no selector is active, or if an old one has stayed active
                // beside the new one.
                var frame = SceneObject
                    .FindActiveComponents<TutorialSelector>()
                    .Single(selector => selector.IsActiveAndEnabled)
                    .Object.FindDescendant("frame");
                // Centres are compared in screen pixels and may differ by less than one: a
                // distance of 0.6 passes, 1.0 fails. Sizes are compared in the objects' own rects,
                // with a tighter limit of 0.1.
                Assert.True(Vector2.Distance(GetCenter(FindObject(Craft)), GetCenter(frame)) < 1);
                Assert.True(Vector2.Distance(FindObject(Craft).Rect.Size, frame.Rect.Size) < 0.1f);
            }
            // The other two shapes are checked by picture only, at the last window size of the
            // loop, 1280 by 720.
            ShowFrame(game, "quests", SelectorType.Squad);
            game.CheckScreen("Tutorial frame square");
            ShowFrame(game, Craft, SelectorType.Circle);
            game.CheckScreen("Tutorial frame circle");
            GetOverlay(game).Deactivate();
        });

    [Fact]
    public void The_battle_blocker_still_covers_the_buttons_after_rotating_the_window() =>
        PlaySession.Middle.Run(game =>
        {
            Gallery.OpenNode(game, "PreBattleScreen");
            var overlay = GetOverlay(game);
            overlay.Activate(true);
            overlay.SetBlocker(BlockerType.Battle, []);
            // Goes from landscape to portrait and back, because the layout moves the buttons and
            // the blocker has to follow them.
            foreach (var (width, height) in new[] { (1280, 720), (480, 720), (1280, 720) })
            {
                game.Resize(width, height).Pair.Step(5);
                // Checks both directions: the fight button must be out of reach, but the hero must
                // still be clickable, so a blocker that covered the whole screen would fail as
                // well.
                Assert.DoesNotContain("Fight!", Screen.ClickTargets.Select(Screen.GetDisplayName));
                Assert.Contains("Gwyneth", Screen.ClickTargets.Select(Screen.GetDisplayName));
            }
            overlay.Deactivate();
        });

    [Fact]
    public void Only_named_buttons_can_be_pressed_through_the_blocker() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var overlay = GetOverlay(game);
            overlay.Activate(true);
            // The list names the objects that stay usable. Everything else, such as the storage
            // button below, answers with a hint instead of opening its screen.
            overlay.SetBlocker(BlockerType.General, [Craft]);
            game.Tap(GetCenter(FindObject("storage"))).ExpectVisible("tutor.first_this".Translate()).GoBack();
            Assert.Equal(Town, Screen.CurrentNode);
            game.Tap(GetCenter(FindObject(Craft)));
            Assert.Equal(CraftNode, Screen.CurrentNode);

            // The back button is blocked, too.
            game.GoBack();
            Assert.Equal(CraftNode, Screen.CurrentNode);

            // The same step back that was refused above works once the overlay is gone, which
            // shows that the overlay held it.
            overlay.Deactivate();
            game.GoBack();
            Assert.Equal(Town, Screen.CurrentNode);
        });

    [Fact]
    public void Tapping_the_highlight_presses_the_waiting_button() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var overlay = GetOverlay(game);
            ShowFrame(game, "quests", SelectorType.Button);
            // The frame surrounds "quests", but the waiting button is the one for crafting. The
            // craft screen can therefore open only through the waiting button, not through what
            // lies under the tap.
            overlay.AddWaitingButton(FindObject(Craft).GetComponent<Button>());
            overlay.HideSelector(hideSelector: true, "another"); // Ignored, because "test" has shown it.
            game.Tap(GetCenter(FindObject("quests")));
            Assert.Equal(CraftNode, Screen.CurrentNode);

            // The owner's name matches this time, so the selector goes away.
            overlay.HideSelector(hideSelector: true, "test");
            Assert.DoesNotContain(
                SceneObject.FindActiveComponents<TutorialSelector>(),
                selector => selector.IsActiveAndEnabled
            );
            overlay.Deactivate();
        });

    [Fact]
    public void A_missing_target_button_does_not_block_the_player() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            GetOverlay(game).Activate(false);
            // No object has this name. Without a way out the player could press nothing at all.
            GetOverlay(game).SetBlocker(BlockerType.General, ["gone"]);

            // The first tap removes the blocker.
            game.Tap(GetCenter(FindObject(Craft)));
            // The first tap is used up by removing the blocker and opens nothing; only the second
            // one reaches the button.
            Assert.Equal(Town, Screen.CurrentNode);
            game.Tap(GetCenter(FindObject(Craft)));
            Assert.Equal(CraftNode, Screen.CurrentNode);
        });

    [Fact]
    public void The_tutorial_hand_shows_taps_and_drags_at_its_targets() =>
        PlaySession.Middle.Run(game =>
        {
            var hand = GetOverlay(game).HandPointer;
            GetOverlay(game).Activate(false);
            foreach (var (name, angle) in new[] { (Craft, 180), ("quests", 180), ("Battle", 235), ("Heroes", 35) })
            {
                // Here the target is searched by Screen.FindObjects, and the first match is taken;
                // the index throws if nothing is found.
                hand.SetMoveObject(Screen.FindObjects(name)[0]);
                hand.PlayClickAnimation(isLooped: true, clickInterval: 3, "test", Vector2.Zero, angle);
                game.Pair.Step(24);
                game.CheckScreen($"Tutorial hand {name}");
            }
            // A drag needs two objects, and both are set before the animation starts. The taps
            // above needed only the move object.
            hand.SetPointerObject(FindObject(Craft));
            hand.SetMoveObject(FindObject("quests"));
            hand.StartHandAnimation(Vector2.Zero, Vector2.Zero, "test");
            game.Pair.Step(30);
            game.CheckScreen("Tutorial hand dragging");
            GetOverlay(game).Deactivate();
        });

    /// <summary>The second tutorial points at the same button before the first one has ended.</summary>
    [Fact]
    public void The_hand_belongs_to_the_tutorial_that_has_started_its_taps() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var overlay = GetOverlay(game);
            var hand = overlay.HandPointer;
            overlay.Activate(false);
            hand.SetMoveObject(FindObject("quests"));
            // Both tutorials start the same hand in turn. The second start does not take it over,
            // so the name "first" remains the owner.
            foreach (string tutorial in new[] { "first", "second" })
            {
                hand.PlayClickAnimation(isLooped: true, clickInterval: 3, tutorial, Vector2.Zero, angle: 0);
                game.Wait(Moment);
            }

            // Stopping in the name of "second" has no effect on the hand; it goes only when
            // "first" stops it.
            hand.StopHandAnimation("second");
            Assert.True(overlay.IsPointing);
            hand.StopHandAnimation("first");
            Assert.False(overlay.IsPointing);
            overlay.Deactivate();
        });

    [Fact]
    public void The_hand_hides_while_another_window_covers_its_target() =>
        PlaySession.Middle.Run(game =>
        {
            var house = game.GetService<TransformsController>()
                .GetTransform(new() { ViewName = "TownScreenView", ObjectName = "house_forge" });
            // The two targets are found in different ways, the house through the town view and the
            // other by its object name, and the hand must treat them alike.
            foreach (var target in new[] { house.Object, FindObject("quests") })
            {
                var overlay = GetOverlay(game);
                overlay.Activate(false);
                // No blocker is shown, and the frame gets a fixed size of 200 by 200 in place of
                // the target's own.
                overlay.SetSelector(
                    SelectorType.Circle,
                    target,
                    overrideSize: new(200, 200),
                    localKey: "",
                    showBlocker: false,
                    showBlockerButton: false,
                    BubblePosition.RightUp,
                    ignoreButtonAction: false,
                    "test"
                );
                overlay.HandPointer.SetMoveObject(target);
                overlay.HandPointer.PlayClickAnimation(
                    isLooped: true,
                    clickInterval: 0,
                    "test",
                    Vector2.Zero,
                    angle: 0
                );
                foreach (string cover in new[] { "ShowSideMenu", "show_settingsScreen_node" })
                {
                    // On the second round this wait also gives the hand time to return after the
                    // previous window was closed, so the check below covers its reappearance too.
                    game.Wait(Moment);
                    Assert.True(overlay.IsPointing);
                    game.SendUiMessage(cover).Wait(Moment).CheckScreen($"Covered {target.Name} {cover}");
                    Assert.False(overlay.IsPointing);
                    game.GoBack();
                }
                overlay.Deactivate();
            }
        });

    [Fact]
    public void A_target_scrolled_out_of_view_is_scrolled_back_for_the_hand() =>
        PlaySession.Middle.Run(game =>
        {
            // Scrolls until the mission's name is off the screen; the check below makes sure that
            // the script has something to bring back.
            game.SendUiMessage("show_map_screen_node").Wait(Moment).Scroll(new Vector2(640, 200), 30).Wait(Moment);
            Assert.Empty(Screen.FindObjects("An Odd Picnic"));
            TutorialScripts.Run("ActivateTutorialObject no\nSetSelectionObject Circle MapScreenView/missions_camp_1_1");
            game.Wait(Moment).CheckScreen("Tutorial scrolled").ExpectVisible("An Odd Picnic");

            // The player scrolls away again while the tutorial still points there. One second
            // later the target is still out of view, and after five more it must be back.
            game.Scroll(new Vector2(640, 200), 30).Wait(Moment);
            Assert.Empty(Screen.FindObjects("An Odd Picnic"));
            game.Wait(Moment * 5).ExpectVisible("An Odd Picnic");
        });

    [Fact]
    public void The_animated_frame_and_hand_allocate_almost_no_memory() =>
        PlaySession.New.Run(game =>
            game.SendUiMessage("show_map_screen_node")
                .Wait(Moment * 3)
                .RunWithDrawing(() =>
                {
                    var overlay = GetOverlay(game);
                    ShowFrame(game, "previous", SelectorType.Squad);
                    overlay.HandPointer.SetMoveObject(FindObject("previous"));
                    overlay.HandPointer.PlayClickAnimation(isLooped: true, 3, "test", Vector2.Zero, angle: 0);
                    // These frames pass before the measurement, so what is allocated to start the
                    // frame and the hand is not counted, only what each later frame costs.
                    game.Pair.Step(60);
                    AllocationAssert.AssertFewAllocations(game.Pair, ClientServerPair.FrameTime);
                })
        );
}
