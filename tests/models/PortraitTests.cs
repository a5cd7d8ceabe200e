/*
 * Tests portraits in a running client, from the request of a view to the texture it shows. A
 * portrait can come from the studio's memory, from a PNG file named by its cache id, or from a new
 * rendering. Tests choose the source by calling ClearCache, which leaves the files in place, or by
 * using an empty id, which prevents storing. ShowPortrait starts a request, and AssertShows steps
 * the client until it is answered. Other tests call the studio directly and collect its answers in
 * a list.
 */
namespace Korvo.Tests.Models;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using Korvo.UnitAvatarMaking;
using static FigureStudio;

[Collection(nameof(SingleClientCollection))]
public sealed class PortraitTests : FigureFixture
{
    static string Folder => Path.Combine(Folders.Data, "Avatars");
    /// <summary>
    /// Portraits taken from memory or from a file do not write this line, so the count tells
    /// renderings from cache hits. It depends on the exact text of the log message.
    /// </summary>
    int RenderedPortraits => Pair.Log.Count(line => line.Contains("Full load."));

    /// <summary>
    /// The hero determines the look, while the cache id names the file. Two heroes with the default
    /// id thus compete for portrait.png.
    /// </summary>
    AvatarSourceData CreateSource(string hero, string cacheId = "portrait") =>
        new()
        {
            ModelName = FigureStudio.CreateModelString(hero, CreateItem(Sword)),
            VisualId = hero,
            Rarity = Rarity.Rare,
            CacheId = cacheId,
        };

    /// <summary>Agrees to load the model of a portrait, but never does it.</summary>
    static bool NeverLoadModel(string model, Action<bool, SceneObject> onLoaded) => true;

    static HeroAvatarDataView ShowPortrait(AvatarSourceData source)
    {
        var view = ShowTemplate("""<RawImage is="HeroAvatarDataView" rawImg="this" rect="center 200x200"/>""")
            .GetComponent<HeroAvatarDataView>();
        // The source may be null, which gives a view that has no portrait of its own to ask for.
        view.SetData(source);
        return view;
    }

    void AssertShows(HeroAvatarDataView view, AvatarSourceData source)
    {
        // Full opacity marks the arrival of the portrait. The 20 further steps give a late answer
        // time to replace the picture before it is checked.
        Pair.WaitUntil(() => view.GetComponent<RawImage>().RenderAlpha == 1, "the portrait").Step(20);
        Assert.True(Studio.TryGetAvatar(source.ModelName, out var photo));
        // The view must show the very texture that the studio holds, not a second one that looks
        // alike.
        Assert.Same(photo.TextureObject, view.GetComponent<RawImage>().Texture);
        Assert.Empty(FindDummies("avatar"));
    }

    [Fact]
    public void Battle_portraits_of_all_heroes_are_rendered_at_startup()
    {
        var portraits = Pair.GetService<UnitStorage>()
            .BattleUnits.Cast<PlayerUnit>()
            .Select(hero => hero.BattleAvatarData);
        // Assert.All passes for an empty collection, so this line keeps the test from succeeding
        // without any portraits.
        Assert.NotEmpty(portraits);
        Assert.All(portraits, portrait => Assert.True(Studio.IsInFileCache(portrait.CacheId, portrait.ModelName)));
        Assert.Empty(FindDummies("avatar")); // The figures that stood for them are removed.
    }

    [Fact]
    public void Only_a_missing_battle_portrait_is_rendered_at_the_next_start()
    {
        // The other battle portraits still have their files from the first start, so the restarted
        // client has one left to render.
        File.Delete(Path.Combine(Folder, GetHero("hero_3").BattleAvatarData.CacheId + ".png"));
        Pair.RestartClient().StartGame();
        Assert.Equal(1, RenderedPortraits);
    }

    [Fact]
    public void A_portrait_is_rendered_once_and_again_only_when_the_look_changes()
    {
        // Both views ask before either has an answer, so a single rendering has to serve them
        // both.
        var first = ShowPortrait(CreateSource("hero_1"));
        var second = ShowPortrait(CreateSource("hero_1"));
        AssertShows(first, CreateSource("hero_1"));
        AssertShows(second, CreateSource("hero_1"));

        // The next one is read from the file.
        Studio.ClearCache();
        AssertShows(ShowPortrait(CreateSource("hero_1")), CreateSource("hero_1"));
        Assert.Equal(1, RenderedPortraits);

        first.SetData(CreateSource("hero_3"));
        AssertShows(first, CreateSource("hero_3"));
        // The count runs on from the rendering of hero_1, so 2 means one more.
        Assert.Equal(2, RenderedPortraits);

        // Both looks have the same id, so the file of the new one has replaced the old file.
        Assert.False(Studio.IsInFileCache("portrait", CreateSource("hero_1").ModelName));
        // A file counts as cached only if id and model name both match, which is how a changed
        // look is noticed under an unchanged id.
        Assert.True(Studio.IsInFileCache("portrait", CreateSource("hero_3").ModelName));
    }

    [Fact]
    public void A_view_that_changes_or_closes_does_not_affect_other_portraits()
    {
        // Each round interrupts the requests one frame later, from 0 to 7, so that the change
        // meets different stages of the work.
        for (int frames = 0; frames < 8; frames++)
        {
            Studio.ClearCache(); // The portraits of the last round are still in memory.
            var fickle = ShowPortrait(CreateUnstoredSource("hero_1"));
            var patient = ShowPortrait(CreateUnstoredSource("hero_1"));
            Pair.Step(frames);
            // Both views are waiting for the same hero_1 portrait. When this one turns to hero_3,
            // the request must live on for the other.
            fickle.SetData(CreateUnstoredSource("hero_3"));
            AssertShows(fickle, CreateUnstoredSource("hero_3"));
            AssertShows(patient, CreateUnstoredSource("hero_1"));

            var closed = ShowPortrait(CreateUnstoredSource("hero_5"));
            Pair.Step(frames);
            // The view disappears while hero_5 may still be in progress. The next portrait must
            // appear all the same, and a late answer to the destroyed view must cause no error.
            closed.Object.Destroy();
            AssertShows(ShowPortrait(CreateUnstoredSource("hero_2")), CreateUnstoredSource("hero_2"));
        }
        Assert.Empty(Errors);

        // Portraits without an id are not stored in files, so each one is rendered.
        AvatarSourceData CreateUnstoredSource(string hero) => CreateSource(hero, cacheId: "");
    }

    [Fact]
    public void A_damaged_portrait_file_is_rendered_again()
    {
        FigureStudio.RenderPortrait(CreateSource("hero_1"));
        Studio.ClearCache(); // Now the portrait exists only in its file.
        // The file still exists under the right name, so the damage can be noticed only when its
        // content is read.
        File.WriteAllText(Path.Combine(Folder, "portrait.png"), "no picture");
        AssertShows(ShowPortrait(CreateSource("hero_1")), CreateSource("hero_1"));
        // Loading the file again shows that the new rendering was also stored in place of the
        // damaged content.
        Assert.NotNull(Sprite.Load("again", File.ReadAllBytes(Path.Combine(Folder, "portrait.png"))));
    }

    [Fact]
    public void A_portrait_is_read_from_its_file_even_without_an_owner()
    {
        FigureStudio.RenderPortrait(CreateSource("hero_1"));
        Studio.ClearCache(); // Now the portrait exists only in its file.

        var answers = new List<string>();
        Studio.GetAvatarFromlocalFilesCache(
            cacheLoadOwner: null,
            CreateSource("hero_1"),
            _ => answers.Add("ready"),
            _ => answers.Add("failed")
        );
        Pair.WaitUntil(() => answers.Count > 0, "the portrait");
        // Comparing the whole list also rules out a second answer or a failure after the success.
        Assert.Equal(["ready"], answers);
    }

    [Fact]
    public void A_disposed_studio_refuses_even_a_portrait_that_it_has_rendered()
    {
        FigureStudio.RenderPortrait(CreateSource("hero_1"));
        Studio.Dispose();

        var failures = new List<string>();
        Studio.GetAvatar(
            CreateSource("hero_1"),
            NeverLoadModel,
            onAvatarIsReady: null,
            canTryAgain => failures.Add(canTryAgain ? "try again" : "final")
        );
        // No frame is stepped after the call, so the refusal must arrive before GetAvatar returns.
        // It must also tell the caller that trying again is useless.
        Assert.Equal(["final"], failures);
    }

    [Fact]
    public void A_disposed_studio_refuses_to_read_a_portrait_from_its_file()
    {
        var source = CreateSource("hero_1");
        FigureStudio.RenderPortrait(source);
        // This confirms that the file was there before Dispose, so the refusal below cannot be due
        // to a missing portrait.
        Assert.True(Studio.IsInFileCache(source.CacheId, source.ModelName));
        Studio.Dispose();

        var failures = new List<string>();
        var emptyView = ShowPortrait(source: null);
        Studio.GetAvatarFromlocalFilesCache(
            cacheLoadOwner: emptyView,
            source,
            onAvatarIsReady: null,
            canTryAgain => failures.Add(canTryAgain ? "try again" : "final")
        );
        Assert.Equal(["final"], failures);
    }

    /// <summary>The ids come from the server, so they could lead out of the folder for portraits.</summary>
    [Theory]
    [InlineData("../escaped")]
    [InlineData("a/b")]
    [InlineData("")]
    public void A_portrait_whose_id_is_no_plain_file_name_is_rendered_but_not_stored(string cacheId)
    {
        // Seen from the Avatars folder, "../escaped" would end up directly in Folders.Data and
        // "a/b" in a subfolder. The recursive search covers both places.
        string[] filesBefore = FindPictures();
        Assert.NotNull(FigureStudio.RenderPortrait(CreateSource("hero_1", cacheId)));
        Assert.Equal(filesBefore, FindPictures());
        Assert.False(IsListedAsStored(cacheId));

        // This includes the parent of the folder for portraits.
        static string[] FindPictures() => Directory.GetFiles(Folders.Data, "*.png", SearchOption.AllDirectories);
    }

    /// <summary>The ids come from the server, so they could be the names of other preferences.</summary>
    [Fact]
    public void A_stored_portrait_does_not_overwrite_another_preference()
    {
        // This id is a plain file name, so the check on file names does not stop it. The clash
        // arises because stored portraits use their id as the preference key.
        const string signIn = "social_id_GOOGLE_NATIVE";
        Prefs.Set(signIn, "player");
        FigureStudio.RenderPortrait(CreateSource("hero_1", signIn));
        Assert.Equal("player", Prefs.GetString(signIn));
    }

    /// <summary>The preferences have an entry for each stored portrait.</summary>
    static bool IsListedAsStored(string cacheId) => Prefs.HasKey(cacheId);

    [Fact]
    public void Portraits_work_without_a_writable_folder()
    {
        Directory.Delete(Folder, true);
        // A file with the name of the folder makes it impossible to create the folder or anything
        // in it, whatever rights the user has.
        File.WriteAllText(Folder, "in the way");
        Assert.NotNull(FigureStudio.RenderPortrait(CreateSource("hero_1")));
        Assert.False(IsListedAsStored("portrait")); // Otherwise, the game would search for its file.
    }

    [Fact]
    public void A_missing_background_is_left_out_and_does_not_block_the_portrait()
    {
        // The portrait before it has a background.
        FigureStudio.RenderPortrait(CreateSource("hero_1"));
        var picture = Scenes.Active.Container.Resolve<PhotoDatabase>().BackPicture;
        // Without this check the final assertion could pass merely because the picture was never
        // enabled.
        Assert.True(picture.Enabled);

        var request = new PhotoRequest(uid: "", animatorOverride: "", modelNameForLoad: "", realmType: null)
        {
            Background = "missing",
        };
        // The callback starts the next stage. If a missing background did not call it, the
        // portrait would never be finished.
        bool hasContinued = false;
        Scenes.Active.Container.Resolve<PhotoBackMaker>().SetBack(request, () => hasContinued = true);
        Pair.WaitUntil(() => hasContinued, "the next stage");
        Assert.False(picture.Enabled);
    }

    [Fact]
    public void A_forced_refresh_replaces_a_waiting_request_for_the_same_portrait()
    {
        var source = CreateSource("hero_1");
        var answers = new List<string>();
        // BeginOldLoad puts the studio's callback here, so the test itself decides when the old
        // model arrives.
        Action<bool, SceneObject> finishOldLoad = null;
        // Success and failure both add "old", so an answer of either kind from the replaced
        // request would show up in the list.
        Studio.GetAvatar(source, BeginOldLoad, _ => answers.Add("old"), _ => answers.Add("old"));
        Pair.Step(2);
        Assert.NotNull(finishOldLoad); // The old request is waiting for its model.

        Studio.ForcedRefreshAvatar(
            LoadFigure(),
            unitId: source.ModelName, // The studio identifies a portrait by its model.
            modelName: "new",
            photo => answers.Add(photo.ModelName),
            onAvatarFailed: null
        );
        Pair.Step(10);
        Assert.Equal(["new"], answers);

        // Even when its model arrives, the old request gives no answer.
        finishOldLoad(true, LoadFigure());
        // These steps give the late model time to cause an answer; checking at once could miss it.
        Pair.Step(10);
        Assert.Equal(["new"], answers);

        bool BeginOldLoad(string model, Action<bool, SceneObject> onLoaded)
        {
            finishOldLoad = onLoaded;
            return true;
        }

        SceneObject LoadFigure() => FigureStudio.LoadFigure(source.GetModelNameForLoad()).DummyObject;
    }
}
