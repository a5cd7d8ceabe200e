/*
 * Loads scenes written as XML and checks what their installers put into the containers, and which
 * message reports them as ready. The base class serves the files from memory, and collects the
 * messages in _sceneMessages. LoadScene returns as soon as the scene exists, so AddSceneAndWait
 * also waits for the message before a test looks at the canvas or the loading graph. The tests of
 * delayed activation and of unknown scenes call SceneManager directly, and the last test sets the
 * state of the battle starter by hand.
 */
namespace Korvo.Tests.App;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.SceneManagment;
using Korvo.Settings.Models;
using Korvo.UI;

/// <summary>What a scene adds to the client, and how it reports that it is loaded.</summary>
public sealed class SceneTests()
    : SceneFixture(
        ("Bare.xml", """<Scene><Object is="SceneInstaller SceneContext" sceneLoadCompleted="Marker"/></Scene>"""),
        (
            "Furnished.xml",
            """<Scene><Object is="SceneInstaller SceneContext" sceneCanvas="Windows" sceneLoadCompleted="Marker"/></Scene>"""
        ),
        (
            "Loading.xml",
            """<Scene><Object is="LoadingSceneInstaller SceneContext" sceneCanvas="Windows" loadingGraph="LoadingGraph" sceneLoadCompleted="Marker"/></Scene>"""
        ),
        (
            "Animated.xml",
            """<Scene><Object is="AnimatorLinkSettingsInstaller SceneContext" animatorLinkSettings="Links"/></Scene>"""
        ),
        ("City.xml", """<Scene><Object is="CitySceneLoadCompleted"/></Scene>"""),
        ("Windows.xml", """<Canvas is="SceneCanvas"/>"""),
        ("Marker.xml", """<Object is="SceneLoadCompleted"/>"""),
        ("LoadingGraph.xml", """<Object name="LoadingGraph"/>"""),
        ("Links.json", "{}")
    )
{
    /// <summary>Adds a scene to an empty one, waits until it reports that it is ready, and returns its container.</summary>
    Container AddSceneAndWait(string scene)
    {
        LoadScene("Empty");
        var container = LoadScene(scene, SceneLoadMode.Additive);
        _pair.WaitUntil(() => _sceneMessages.Count > 0, "the scene message");
        // "Empty" sends no message, so the only one must come from the added scene. The list is
        // not cleared, so a test can call this method just once.
        Assert.Equal([$"SceneLoadComplete@{scene}"], _sceneMessages);
        return container;
    }

    /// <summary>
    /// The property can be resolved even if the scene has no canvas. Its value is then null, as for
    /// "Bare".
    /// </summary>
    static SceneCanvas GetCanvas(Container container) =>
        container.Resolve<SpecialReactiveProperty<SceneCanvas>>().Value;

    [Theory, InlineData("Furnished"), InlineData("Loading")]
    public void A_scene_reports_that_it_is_ready_after_its_canvas_is_created(string scene)
    {
        var canvas = GetCanvas(AddSceneAndWait(scene));
        Assert.NotNull(canvas);

        // It is a root object of its scene, so that it ends together with the scene.
        Assert.Null(canvas.Transform.Parent);
        // "Empty" is still loaded as well, so the canvas could have ended up there.
        Assert.Equal(scene, canvas.Object.Scene.Name);
    }

    [Fact]
    public void A_scene_without_a_canvas_also_reports_that_it_is_ready() =>
        Assert.Null(GetCanvas(AddSceneAndWait("Bare")));

    [Theory]
    [InlineData("Furnished", true)]
    [InlineData("Bare", false)]
    [InlineData("Loading", false)]
    public void The_project_uses_the_canvas_of_a_scene_except_for_the_loading_scene(string scene, bool isUsed)
    {
        AddSceneAndWait(scene);
        // The global container has a property of its own. For "Loading" it must stay empty,
        // although that scene's own container does hold a canvas, as the test above shows.
        Assert.Equal(isUsed, GetCanvas(Game.GlobalContainer) != null);
    }

    [Theory]
    [InlineData("Loading", true)]
    [InlineData("Furnished", false)]
    [InlineData("Bare", false)]
    public void Only_the_loading_scene_has_created_the_loading_graph_when_it_is_ready(string scene, bool hasGraph)
    {
        // If a graph were left from before, its presence after loading would prove nothing.
        Assert.Null(SceneObject.Find("LoadingGraph"));
        AddSceneAndWait(scene);
        Assert.Equal(hasGraph, SceneObject.Find("LoadingGraph") != null);
    }

    [Fact]
    public void Unloading_a_scene_while_it_loads_leaves_no_objects()
    {
        // Unloading after 0 to 5 frames interrupts the loading at different stages.
        for (int frames = 0; frames < 6; frames++)
        {
            LoadScene("Loading");
            _pair.Step(frames).GetService<SceneManager>().UnloadScene("Loading");
            // If an object were still created after the unloading, it would have ten frames to
            // appear.
            _pair.Step(10);
            Assert.Empty(SceneObject.FindActiveComponents<SceneCanvas>());
            Assert.Null(SceneObject.Find("LoadingGraph"));
        }
    }

    [Fact]
    public void Loading_a_scene_provides_its_animator_links()
    {
        var links = LoadScene("Animated").Resolve<SpecialReactiveProperty<AnimatorLinkSettings>>();
        // The property is there at once, but its value arrives later, so the test has to wait for
        // it.
        _pair.WaitUntil(() => links.HasValue, "the animator links");
    }

    [Fact]
    public void A_scene_can_be_activated_later()
    {
        var scenes = _pair.GetService<SceneManager>();
        LoadScene("Empty");
        // The helper LoadScene cannot be used here, because it activates the scene and waits until
        // it exists.
        scenes.LoadScene("Bare", SceneLoadMode.Additive, activate: false);
        _pair.Step(10);

        // Neither has an effect on a scene that is still waiting.
        scenes.SetActiveScene("Bare");
        scenes.UnloadScene("Bare");
        // That UnloadScene did nothing shows below, where the scene can still be activated.
        Assert.Equal("Empty", scenes.CurrentActiveScene);

        scenes.ActivateAllWaitingScenes();
        // SetActiveScene, which had no effect on the waiting scene, works after the activation and
        // one frame.
        _pair.Step();
        scenes.SetActiveScene("Bare");
        Assert.Equal("Bare", scenes.CurrentActiveScene);
    }

    [Fact]
    public void An_unknown_scene_is_logged_and_not_loaded()
    {
        // A manager without any scenes must return null and log the name, rather than throw.
        var withoutScenes = new SceneManager([]);
        Assert.Null(withoutScenes.LoadScene("Nowhere", SceneLoadMode.Single, activate: true));
        Assert.Contains(_pair.Log, line => line.Contains("Scene Nowhere not found!"));
    }

    /// <summary>
    /// The hero tutorial is announced just for a started quest_tutor_2 or quest_tutor_2_ns. If the
    /// quest is completed, or is another one, the city is announced.
    /// </summary>
    [Theory]
    [InlineData("quest_tutor_2", QuestStatus.Started, "Profile_Screen")]
    [InlineData("quest_tutor_2_ns", QuestStatus.Started, "Profile_Screen")]
    [InlineData("quest_tutor_2", QuestStatus.Completed, "City")]
    [InlineData("quest_tutor_3", QuestStatus.Started, "City")]
    public void Once_no_battle_is_starting_the_city_or_the_hero_tutorial_is_announced(
        string quest,
        QuestStatus status,
        string announced
    )
    {
        var starter = _pair.GetService<BattleStarterController>();
        var heroes = _pair.GetService<UnitStorage>();
        _pair
            .GetService<QuestData>()
            .Update(
                new()
                {
                    Quests =
                    [
                        new()
                        {
                            Id = "1",
                            QuestId = quest,
                            CategoryType = "StoryQuests",
                            Status = status,
                        },
                    ],
                }
            );
        // Selecting a worker first shows whether the announcement changes the selection: the city
        // keeps him, and the hero tutorial replaces him with tutor_hero_4.
        _pair.GetService<CacheDataController>().AddCacheData("SelectedUnit", heroes.Workers[0]);
        // The starter must be waiting before the scene loads. The message is then held back until
        // the starter is initialised and no battle start is in progress.
        starter.WaitForInitialBattleStart();
        LoadScene("City");
        starter.IsInited.Value = true;
        _pair.Step(5);
        Assert.Empty(_sceneMessages); // A battle may still start.

        starter.BattleStartInProgress.Value = false;
        _pair.Step(5);
        // The name after the @ need not be that of the loaded scene: "City" is loaded in each
        // case, but "Profile_Screen" may be announced.
        Assert.Equal([$"SceneLoadComplete@{announced}"], _sceneMessages);
        Assert.Same(
            announced == "City" ? heroes.Workers[0] : heroes.GetBattleUnitByTemplateId("tutor_hero_4"),
            _pair.GetService<CacheDataController>().GetData("SelectedUnit")
        );
    }
}
