/*
 * Drives HeroModelDataView in a bare template, in the profile scene and in a window with a
 * portrait. Each test hands the view an AvatarSourceData, steps the client through Pair while the
 * model loads, and then reads the scene itself: the heads below the placeholder, the names of
 * flags, transforms and screenshots. Loading takes several frames, so a check is only meaningful
 * after enough steps. Errors collects what was logged on the way and is compared after the steps
 * that could add to it.
 */
namespace Korvo.Tests.Models;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;
using static FigureStudio;

/// <summary>Animated figures in a window and in the profile scene.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeroViewTests() : FigureFixture(isDrawn: true)
{
    /// <summary>
    /// Every hero gets the same sword, shield and armour, so two sources differ only in the hero,
    /// and the name of the head is enough to tell which one is shown.
    /// </summary>
    AvatarSourceData CreateSource(string hero) =>
        new()
        {
            ModelName = FigureStudio.CreateModelString(hero, CreateItem(Sword), CreateItem(Shield), CreateItem(Armour)),
            VisualId = hero,
        };

    static string[] GetFlagNames(Component holder) => [.. holder.Transform.Children.Select(flag => flag.Name)];

    /// <summary>The names of the visible heads.</summary>
    static string[] GetShownAvatars(Transform place) =>
        [
            .. place
                .Children.Where(dummy =>
                    dummy.LocalPosition == Vector3.Zero && dummy.Object.Layer == place.Object.Layer
                )
                .Select(dummy => dummy.Object.GetComponentInChildren<SpecialAvatar>().Name),
        ];

    [Theory]
    [InlineData("no")]
    [InlineData("yes")]
    public void A_hero_model_stays_visible_until_the_next_one_is_loaded(string cloth)
    {
        var window = ShowTemplate(
            $"""
            <ModelView is="HeroModelDataView" heroPlaceholder="place" modelType="Avatar" enableClothPhysics="{cloth}" rect="center 400x600">
              <Object name="place" at="0 0 0"/>
            </ModelView>
            """
        );
        var view = window.GetComponent<HeroModelDataView>();
        // GetShownAvatars counts a dummy only if it sits exactly at the origin of this place and
        // in its layer. A model that exists but is kept elsewhere or in another layer is therefore
        // not counted as visible.
        var place = window.FindDescendant("place").Transform;
        view.SetData(CreateSource("hero_1"));
        Pair.WaitUntil(() => GetShownAvatars(place) is [_], "the first model");

        // The first two heroes are replaced after 0 to 9 frames, which interrupts their loading at
        // a different stage each time. With 0, they are replaced without a single step. The last
        // hero gets 20 frames, so that each round ends with a settled model.
        for (int frames = 0; frames < 10; frames++)
            foreach (var (hero, wait) in new[] { ("hero_3", frames), ("hero_5", frames), ("hero_1", 20) })
            {
                view.SetData(CreateSource(hero));
                // The check comes before the step, so it also covers the moment right after
                // SetData, when the previous model still has to be there.
                for (int i = 0; i < wait; i++, Pair.Step())
                    Assert.Single(GetShownAvatars(place));
            }
        Assert.Equal(["hero_1_head"], GetShownAvatars(place));
        // Thirty models were requested in the loop, and one dummy may remain.
        Assert.Single(FindDummies("avatar"));

        view.SynchronizeAnimatorStateAfterUpdateModel();
        // Both requests are made before any of the next models is loaded. Their effect covers two
        // loads, hero_3 and hero_5 in Victory, and the third is back in Idle.
        view.PlayStateAfterLoad(Animator.GetStateHash("Victory"), 0);
        // Each requested animation is played only once.
        foreach (var (hero, state) in new[] { ("hero_3", "Victory"), ("hero_5", "Victory"), ("hero_1", "Idle") })
        {
            view.SetData(CreateSource(hero));
            Pair.Step(20);
            Assert.True(view.AnimatorControllerLoader.IsCurrentStateName(state), $"{hero} should be in {state}.");
        }

        window.Destroy();
        Assert.Empty(FindDummies("avatar"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_profile_scene_rotates_the_hero_and_moves_the_camera_to_each_slot()
    {
        var game = new Driver(Pair).WaitForIdle();
        var profile = Scenes.Active.Container.Resolve<ProfileSceneController>();
        var camera = profile.Object.GetComponentInChildren<Camera>();
        var rig = profile.Object.GetComponentInChildren<ObjectRotator>().Transform;
        // Open windows would appear in the screenshots and could lie over the area that is
        // dragged.
        foreach (var window in SceneObject.FindActiveComponents<BaseWindow>())
            window.Object.SetActive(false);
        var view = ShowTemplate(
                """
                <HitArea is="HeroRotateComponent HeroModelDataView" heroRotateRect="zone" modelType="City" enableClothPhysics="yes" rect="fill">
                  <Object name="zone" rect="center 960x1080"/>
                </HitArea>
                """
            )
            .GetComponent<HeroModelDataView>();
        Scenes.SetActive(profile.Object.Scene);
        // This template names no heroPlaceholder, so the view gets the place from the scene before
        // its first model is requested.
        view.SetHeroPlaceholder(profile.HeroPlace);
        view.SetData(CreateSource("hero_2"));
        profile.SetCameraRotationY(-173.96f, instant: true, ArtifactSlot.Unknown);
        // The four values follow each other without a frame between them. Epic replaces Common,
        // Count has no flag and logs the one expected error, and the string is ignored without an
        // error. The epic flag stays.
        foreach (object value in (object[])[Rarity.Common, Rarity.Epic, Rarity.Count, "no rarity"])
            profile.UpdateFlag(value);
        Pair.Step(30);
        Assert.Equal(["flag_epic"], GetFlagNames(profile.Object.GetComponentInChildren<FlagLoaderComponent>()));
        Assert.Contains("Cant find flag model Count", Assert.Single(Errors));
        game.CheckScreen("Profile whole");

        // This drag ends inside the zone but starts to the left of it, and must not turn the hero.
        game.Drag(new Vector2(100, 360), new Vector2(640, 360));
        Assert.Equal(0, rig.Euler.Y);
        game.Drag(new Vector2(640, 360), new Vector2(704, 360));
        // Angles are read from 0 to 360, so 310 is a turn by -50 degrees for the 64 pixels of the
        // drag.
        Assert.Equal(310, rig.Euler.Y, 0.1);
        game.CheckScreen("Profile turned");
        profile.SetHeroRotationToDefault(animated: true);
        Pair.Step(20);
        // After the animation the angle may be slightly below a full turn. A value such as 359.95
        // is only 0.05 away from 0, which a plain comparison would miss.
        Assert.Equal(0, Angles.GetDifference(0, rig.Euler.Y), 0.1);

        (ArtifactSlot, string)[] slots =
        [
            (ArtifactSlot.HEAD, "Head"),
            (ArtifactSlot.BODY, "Chest"),
            (ArtifactSlot.MAIN_HAND, "Weapon"),
            (ArtifactSlot.OFF_HAND, "Shield"),
            (ArtifactSlot.AMULET, "Chest"),
            (ArtifactSlot.RING, "HandR"),
        ];
        foreach (var (slot, bone) in slots)
        {
            profile.SetCameraRotationY(-183, instant: false, slot);
            Pair.Step(20);
            game.CheckScreen($"Profile {slot}");
            var seen = camera.WorldToViewport(profile.HeroPlace.Object.FindDescendant(bone).Transform.Position);
            // X and Y are fractions of the view, so the bone has to be between 15% and 50% of its
            // width. Z limits the depth at which it is seen.
            Assert.True(
                seen is { X: > 0.15f and < 0.5f, Y: > 0.1f and < 0.8f, Z: < 6.5f },
                $"{slot} is outside the expected area, at {seen}."
            );
        }
    }

    [Fact]
    public void A_window_can_show_a_portrait_and_a_model_with_a_flag()
    {
        var game = new Driver(Pair).WaitForIdle();
        var window = ShowTemplate(
            """
            <Box style="window" rect="center 1200x800">
              <Portrait rect="left 90 0 384x384"/>
              <HeroFigure flag="@Rarity" rect="right 60 0 600x720"/>
            </Box>
            """
        );
        var flag = window.GetComponentInChildren<FlagModelDataView>();
        flag.SetData(Rarity.Legendary);
        // The flag view is an AbstractDataView too, but takes a rarity instead of the data of a
        // portrait, so it is left out here.
        foreach (var view in window.GetComponentsInChildren<AbstractDataView>().Where(view => view != flag))
            view.SetData(GetHero("hero_1").AvatarData);
        Pair.Step(60);
        game.CheckScreen("Hero in a window");
        Assert.NotNull(window.FindDescendant("Portrait").GetComponent<RawImage>().Texture);
        var placeOfModel = window.FindDescendant("place").Transform; // Belongs to HeroFigure.
        Assert.Equal(["hero_1_head"], GetShownAvatars(placeOfModel));
        Assert.Equal(["flag_legendary"], GetFlagNames(flag));
        Assert.Empty(Errors);
    }
}
