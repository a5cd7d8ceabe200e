/*
 * Runs the content system against real packs, from a build of small text and XML sources to the
 * loaded asset. Each test gets a fresh fixture and build, then sets a provider, mostly through
 * StartClient, and asks for content by address. Loads return handles that complete while frames
 * run, so WaitFor steps the game until they are done. Handles own a share of their asset, which
 * many tests check with a disposable asset type. The later tests cover damaged packs, catalogue
 * updates, templates and scenes. The content system is static, so disposing the fixture resets it.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ContentSystemTests : IDisposable
{
    /// <summary>
    /// The rule places all of this in the program's own folder. Folders are not part of an ordinary
    /// address: "a/hero.txt" is loaded as "hero".
    /// </summary>
    readonly ContentFixture _fixture = new(
        "* Program",
        ("a/hero.txt", "brave"),
        ("a/squire.txt", "faithful"),
        ("builtin/PackCatalog/sizes.txt", "built in"),
        ("Master.strings.bank", "strings"),
        ("knight.xml", """<Object name="Sir" at="1 2 3"><Object name="sword"/></Object>"""),
        ("Arena.xml", """<Scene><Object name="sand"/><Object name="walls"/></Scene>""")
    );

    /// <summary>
    /// The field initializer has already written the sources. A test that changes them afterwards
    /// has to build again.
    /// </summary>
    public ContentSystemTests() => _fixture.Build();

    /// <summary>The content that comes with the program.</summary>
    string ProgramFolder => Path.Combine(_fixture.OutputFolder, "program");

    public void Dispose() => _fixture.Dispose();

    /// <summary>An asset that records when it is disposed.</summary>
    sealed class Sound(byte[] data) : IDisposable
    {
        public readonly int Length = data.Length;
        public bool IsDisposed;

        public void Dispose() => IsDisposed = true;

        public sealed class Loader : IContentLoader
        {
            /// <summary>
            /// Compares the exact type, so this loader leaves requests for a TextAsset to others.
            /// </summary>
            public bool CanLoad(Type assetType) => assetType == typeof(Sound);

            /// <summary>
            /// Creates a new object on each call, so comparing references shows whether an asset
            /// was shared or loaded again.
            /// </summary>
            public object Load(ContentFile file, Type assetType) => new Sound(file.Bytes);
        }
    }

    [Fact]
    public void A_load_completes_in_a_later_frame_even_if_already_loaded()
    {
        _fixture.StartClient();
        // The first round loads the file. Its handle is not released, so the second round asks for
        // an asset that is still in memory.
        for (int i = 0; i < 2; i++)
        {
            int completions = 0;
            var load = ContentSystem.Load<TextAsset>("hero");
            load.Completed += h => completions++;
            // Even a loaded asset must not complete at once, or a caller who subscribes after Load
            // would miss the event.
            Assert.False(load.IsDone);
            _fixture.WaitFor(load);
            Assert.Equal(1, completions);
            Assert.Equal("brave", load.Result.Text);
        }
    }

    [Fact]
    public void The_address_of_a_file_is_its_name_without_the_last_extension()
    {
        _fixture.StartClient();
        // Just ".bank" is removed from "Master.strings.bank". The earlier dot stays in the
        // address.
        Assert.Equal("strings", _fixture.LoadText("Master.strings"));
    }

    [Fact]
    public void An_asset_is_shared_and_unloaded_when_its_last_handle_is_released()
    {
        ContentSystem.AddLoader(new Sound.Loader());
        _fixture.StartClient();
        var first = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));
        // A second load gives a handle of its own to the same object. The asset now has two users
        // and may go when both have released it.
        var second = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));
        var sound = first.Result;
        Assert.Same(sound, second.Result);

        first.Release();
        Assert.False(sound.IsDisposed);

        second.Release();
        Assert.True(sound.IsDisposed);
        // Nothing is kept after the last release, so this load has to create a new object.
        Assert.NotSame(sound, _fixture.WaitFor(ContentSystem.Load<Sound>("hero")).Result);
    }

    [Fact]
    public void Releasing_a_handle_twice_does_not_unload_an_asset_in_use()
    {
        ContentSystem.AddLoader(new Sound.Loader());
        _fixture.StartClient();
        var released = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));
        var inUse = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));

        released.Release();
        // If this counted again, the two users would drop to none and the asset would be disposed
        // under the other handle.
        released.Release();

        Assert.False(inUse.Result.IsDisposed);
    }

    [Fact]
    public void A_load_that_is_released_early_never_completes()
    {
        ContentSystem.AddLoader(new Sound.Loader());
        _fixture.StartClient();
        int completions = 0;
        var released = ContentSystem.Load<Sound>("hero");
        released.Completed += _ => completions++;

        // The load is still running here. Releasing its handle must suppress the event and leave
        // the result empty, even when the file arrives later.
        released.Release();
        _fixture.WaitFor(ContentSystem.Load<Sound>("squire")); // It has started later, so the hero is loaded by now.

        Assert.Equal(0, completions);
        Assert.Null(released.Result);
    }

    [Fact]
    public void Restarting_the_game_unloads_its_assets()
    {
        ContentSystem.AddLoader(new Sound.Loader());
        _fixture.StartClient();
        var load = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));
        var sound = load.Result;

        // Disposes the asset although nobody has released its handle: the restart does that for
        // all handles of the old game.
        Game.Clear();

        Assert.True(sound.IsDisposed);
        // The new handle must exist before the old one is released. Otherwise, a wrongly counted
        // release would have nothing to damage.
        var newLoad = _fixture.WaitFor(ContentSystem.Load<Sound>("hero"));
        load.Release(); // The restart has already released this one, so nothing happens.
        Assert.False(newLoad.Result.IsDisposed);
    }

    [Fact]
    public void A_load_that_is_running_when_the_game_restarts_never_completes()
    {
        ContentSystem.AddLoader(new Sound.Loader());
        _fixture.StartClient();
        int completions = 0;
        // The handle is not kept, so the restart alone has to cancel this load.
        ContentSystem.Load<Sound>("hero").Completed += _ => completions++;

        Game.Clear();
        _fixture.WaitFor(ContentSystem.Load<Sound>("squire")); // It has started later, so the hero is loaded by now.

        Assert.Equal(0, completions);
    }

    [Fact]
    public void The_catalogue_is_not_read_again_when_the_game_restarts()
    {
        _fixture.StartClient();
        var catalog = ContentSystem.Catalog;

        Game.Clear();

        Assert.Equal("brave", _fixture.LoadText("hero"));
        // The same object proves that the catalogue was kept. A catalogue read again could have
        // equal entries but would be another object.
        Assert.Same(catalog, ContentSystem.Catalog);
    }

    [Fact]
    public void A_failed_load_notifies_its_operation_before_the_global_handler()
    {
        _fixture.StartClient();
        var errors = new List<string>();
        // A named function, so that the same handler can be removed again below. The event is
        // static and outlives this test.
        void OnException(ContentHandle handle, Exception error) => errors.Add("hook: " + error.Message);
        ContentSystem.ExceptionHandler += OnException;
        var load = ContentSystem.Load<TextAsset>("villain");
        load.Completed += h => errors.Add("own: " + h.Status);
        _fixture.WaitFor(load);
        ContentSystem.ExceptionHandler -= OnException;
        // Both handlers write to one list, so it shows their order. The operation has already
        // failed when its own handler runs.
        Assert.Equal(["own: Failed", "hook: There is no content at the address \"villain\"."], errors);
    }

    [Fact]
    public void A_load_before_initialization_waits_for_the_catalogue()
    {
        // Sets the provider without initializing. The load itself must start reading the catalogue
        // and wait for it.
        ContentSystem.Provider = new PackProvider(ProgramFolder, _fixture.Data);
        Assert.Equal("brave", _fixture.LoadText("hero"));
    }

    [Fact]
    public void Built_in_files_can_be_loaded_before_the_catalogue()
    {
        ContentSystem.Provider = new PackProvider(ProgramFolder, _fixture.Data);

        // Returns the asset directly instead of a handle, so no frame has to pass. Unlike other
        // addresses, this one keeps its folder, relative to "builtin".
        Assert.Equal("built in", ContentSystem.LoadBuiltIn<TextAsset>("PackCatalog/sizes").Text);
        Assert.Null(ContentSystem.LoadBuiltIn<TextAsset>("PackCatalog/weights")); // There is no such file.

        Assert.Same(ContentCatalog.Empty, ContentSystem.Catalog); // It has still not been loaded.
    }

    [Fact]
    public void Several_threads_can_read_a_pack_at_once()
    {
        _fixture.StartClient();
        var location = ContentSystem.Catalog.FindLocation("hero");

        // All threads read the same location. If they shared one position in the file, a read
        // could move another's and return wrong bytes.
        Parallel.For(0, 2000, _ => Assert.Equal("brave"u8, ContentSystem.Provider.ReadFile(location)));
    }

    [Fact]
    public void If_the_programs_own_packs_are_damaged_the_player_is_asked_to_install_it_again()
    {
        string[] shippedPacks = Directory.GetFiles(ProgramFolder, "*.bundle");
        // Without this, the last check would also pass for an empty list.
        Assert.NotEmpty(shippedPacks);
        Array.ForEach(shippedPacks, pack => File.WriteAllText(pack, "no pack"));
        // The catalogue is intact, so the start succeeds. The damage shows when a load needs the
        // pack.
        _fixture.StartClient();
        Assert.Contains("install it again", _fixture.WaitFor(ContentSystem.Load<TextAsset>("hero")).Exception.Message);
        Assert.All(shippedPacks, pack => Assert.True(File.Exists(pack))); // Only damaged downloads are deleted.
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void If_the_programs_own_catalogue_is_damaged_the_player_is_asked_to_install_it_again(bool isInitialized)
    {
        // This is valid JSON, but a list is not a catalogue.
        File.WriteAllText(Path.Combine(ProgramFolder, "catalog.json"), "[]");
        ContentSystem.Provider = new PackProvider(ProgramFolder, _fixture.Data);
        // The failure of the initialization is not checked here. What matters is that a later load
        // still reports it in words that help the player.
        if (isInitialized)
            _fixture.WaitFor(ContentSystem.Initialize()); // Otherwise, the first load does this.

        Assert.Contains("install it again", _fixture.WaitFor(ContentSystem.Load<TextAsset>("hero")).Exception.Message);
    }

    [Fact]
    public void A_newer_catalogue_is_used_only_if_it_is_complete()
    {
        _fixture.StartClient();
        _fixture.WriteSource("a/hero.txt", "braver");
        _fixture.WriteSource("a/friend.txt", "loyal");

        // The player has an old version of the program, but the server has newer content.
        string old = Path.Combine(_fixture.Data, "old");
        Directory.CreateDirectory(_fixture.Data);
        // Moves the old build aside, because the next build writes to the same output folder.
        Directory.Move(ProgramFolder, old);
        _fixture.Build();
        ContentSystem.Provider = new PackProvider(old, _fixture.Data);
        _fixture.WaitFor(ContentSystem.Initialize());
        // No newer catalogue has arrived yet, so there is nothing to offer.
        Assert.Empty(_fixture.WaitFor(ContentSystem.CheckForCatalogUpdates()).Result);

        string arrived = Directory.CreateDirectory(Path.Combine(_fixture.Data, "downloaded_catalog")).FullName;
        string json = File.ReadAllText(Path.Combine(_fixture.OutputFolder, "server", "catalog.json"));
        // Plays the part of a finished download. The hash is that of the complete file, whatever
        // the text, so a shortened text does not match it.
        void Receive(string text)
        {
            File.WriteAllText(Path.Combine(arrived, "catalog.json"), text);
            File.Copy(
                Path.Combine(_fixture.OutputFolder, "server", "catalog.hash"),
                Path.Combine(arrived, "catalog.hash"),
                overwrite: true
            );
        }

        // Drops the last ten characters, as if the download had been cut off.
        Receive(json[..^10]);
        Assert.Contains("damaged", _fixture.WaitFor(ContentSystem.UpdateCatalogs()).Exception.Message);
        // Without its hash, the damaged catalogue is not offered again. The old one must remain in
        // use.
        Assert.False(File.Exists(Path.Combine(arrived, "catalog.hash")));
        Assert.Equal("brave", _fixture.LoadText("hero"));

        Receive(json);
        Assert.Equal(["catalog"], _fixture.WaitFor(ContentSystem.CheckForCatalogUpdates()).Result);
        _fixture.WaitFor(ContentSystem.UpdateCatalogs());
        // The friend exists in the newer build alone, so finding him proves that the catalogue was
        // replaced.
        Assert.Equal("loyal", _fixture.LoadText("friend"));

        // After a restart, the updated catalogue is still used.
        Directory.Delete(arrived, recursive: true);
        // The folder in which the catalogue arrived is gone, so the update must have stored a copy
        // elsewhere in the data folder.
        ContentSystem.Provider = new PackProvider(old, _fixture.Data);
        Assert.Equal("braver", _fixture.LoadText("hero"));

        // The catalogue of a new version of the program replaces the old one.
        _fixture.WriteSource("a/hero.txt", "bravest");
        _fixture.Build();
        // Uses the new program with the same data folder. The stored catalogue, in which the hero
        // is "braver", belongs to the old program and must give way.
        _fixture.StartClient();
        Assert.Equal("bravest", _fixture.LoadText("hero"));
    }

    [Fact]
    public void A_newer_catalogue_with_an_invalid_entry_is_discarded()
    {
        _fixture.StartClient();
        string arrived = Directory.CreateDirectory(Path.Combine(_fixture.Data, "downloaded_catalog")).FullName;
        // Gives the entries a file extension that the catalogue does not accept, while the JSON
        // stays readable.
        string json = File.ReadAllText(Path.Combine(ProgramFolder, "catalog.json")).Replace(".bundle", ".zip");
        File.WriteAllText(Path.Combine(arrived, "catalog.json"), json);
        // The hash is computed from the altered file, so it matches. The catalogue must be
        // rejected for its entries, not for its hash.
        string hash = ContentCatalog.ComputeHash(File.ReadAllBytes(Path.Combine(arrived, "catalog.json")));
        File.WriteAllText(Path.Combine(arrived, "catalog.hash"), hash);

        Assert.Contains("damaged", _fixture.WaitFor(ContentSystem.UpdateCatalogs()).Exception.Message);

        // Otherwise, each start of the game would fail to update to it.
        Assert.Empty(_fixture.WaitFor(ContentSystem.CheckForCatalogUpdates()).Result);
    }

    [Fact]
    public void An_interrupted_catalogue_update_does_not_bring_back_an_outdated_catalogue()
    {
        // The player has once downloaded a catalogue in which the hero is brave. It belongs to an old program.
        string downloaded = Path.Combine(_fixture.Data, PackProvider.CatalogFolder);
        CopyProgramCatalogTo(downloaded);
        // A stored catalogue counts for the program whose hash lies beside it. This one matches no
        // current program, so it is outdated.
        File.WriteAllText(Path.Combine(downloaded, "program.hash"), "the hash of an old program");

        // In the new program, he is braver.
        _fixture.WriteSource("a/hero.txt", "braver");
        _fixture.Build();
        _fixture.StartClient();
        Assert.Equal("braver", _fixture.LoadText("hero"));

        // The game has downloaded a newer catalogue into this folder. The update copies it from there over the old one,
        // but fails, because the old file is in use.
        CopyProgramCatalogTo(Path.Combine(_fixture.Data, "downloaded_catalog"));
        // Holding the file open without sharing makes the copy over it fail in the middle of the
        // update.
        using (new FileStream(Path.Combine(downloaded, "catalog.json"), FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.IsType<IOException>(_fixture.WaitFor(ContentSystem.UpdateCatalogs(["catalog"])).Exception);

        // So the old catalogue is still there. It must still count as outdated.
        _fixture.StartClient();
        // Had the failed update already noted the hash of the current program, the old catalogue
        // would now pass as valid and the hero would be "brave" again.
        Assert.Equal("braver", _fixture.LoadText("hero"));

        void CopyProgramCatalogTo(string folder)
        {
            Directory.CreateDirectory(folder);
            // The pattern takes the catalogue and its hash but not "program.hash". File.Copy does
            // not overwrite here, so the target must not contain them yet.
            foreach (string file in Directory.GetFiles(ProgramFolder, "catalog.*"))
                File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
        }
    }

    [Fact]
    public void Content_can_be_loaded_from_loose_files_in_a_folder()
    {
        // Reads the sources themselves, without packs. The addresses stay the same as in a build.
        ContentSystem.Provider = new FolderProvider(_fixture.Sources);
        Assert.Equal("brave", _fixture.LoadText("hero"));

        // There is nothing to download, which also counts as success.
        Assert.Equal(ContentStatus.Succeeded, _fixture.WaitFor(ContentSystem.Download("Tutorial")).Status);
    }

    [Fact]
    public void An_instantiated_template_is_placed_as_requested_and_destroyed_on_release()
    {
        // The templates here contain just names and positions, so no component types need to be
        // registered.
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes()));
        _fixture.StartClient();
        var parent = new SceneObject("parent") { Transform = { LocalPosition = new(10, 0, 0) } }.Transform;

        Transform CreateKnight(InstantiationParameters parameters) =>
            _fixture.WaitFor(ContentSystem.Instantiate("knight", parameters)).Result.Transform;
        Assert.Equal(new(1, 2, 3), CreateKnight(default).Position); // as the template says
        // With a parent alone, the template's position is relative to it: 10 + 1 = 11 on the first
        // axis.
        Assert.Equal(new(10 + 1, 2, 3), CreateKnight(new(parent)).Position);
        // In world space, the knight stays at 1, 2, 3 although he becomes a child of the parent.
        Assert.Equal(new(1, 2, 3), CreateKnight(new(parent, usesWorldSpace: true)).Position);
        // An explicit position is meant in world space too. Relative to the parent, it would be
        // 15, 5, 5.
        Assert.Equal(new(5, 5, 5), CreateKnight(new(new(5, 5, 5), Quaternion.Identity, parent)).Position);
        Assert.Equal(3, parent.ChildCount); // all knights except the first

        var instance = _fixture.WaitFor(ContentSystem.Instantiate("knight", new(parent)));
        var knight = instance.Result;
        Assert.Equal("Sir", knight.Name);
        Assert.Equal("sword", knight.Transform.Children[0].Name);
        instance.Release();
        // The variable still refers to the object, but a destroyed object converts to false.
        Assert.False(knight);
    }

    [Fact]
    public void Instantiating_a_missing_template_or_loading_a_missing_scene_fails()
    {
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes()));
        _fixture.StartClient();
        // The message must name the address, so that the missing template can be found.
        Assert.Contains("villain", _fixture.WaitFor(ContentSystem.Instantiate("villain", default)).Exception.Message);
        Assert.Equal(ContentStatus.Failed, _fixture.WaitFor(ContentSystem.LoadScene("villain")).Status);
    }

    [Fact]
    public void A_scene_loads_by_address_and_can_be_activated_later()
    {
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes()));
        _fixture.StartClient();
        var waiting = _fixture.WaitFor(ContentSystem.LoadScene("Arena", SceneLoadMode.Additive, activateOnLoad: false));
        // The handle is already complete. These frames show that the scene does not appear by
        // itself while it waits.
        _fixture.Step(3);
        Assert.Null(SceneObject.Find("walls"));

        waiting.Result.Show();
        // Show takes effect by the next frame. The scene's name comes from its address, as the XML
        // gives none.
        _fixture.Step();
        Assert.Equal("Arena", SceneObject.Find("walls").Scene.Name);
    }

    [Fact]
    public void A_new_scene_replaces_all_others_even_additive_ones()
    {
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes()));
        _fixture.StartClient();
        _fixture.WaitFor(ContentSystem.LoadScene("Arena", SceneLoadMode.Additive));
        // Makes sure that the walls exist first. Otherwise, their absence below would prove
        // nothing.
        Assert.True(SceneObject.Find("walls"));

        // Without a mode, a load replaces the open scenes. A file with a single object at its root
        // also works as a scene.
        _fixture.WaitFor(ContentSystem.LoadScene("knight"));

        Assert.Null(SceneObject.Find("walls"));
        Assert.True(SceneObject.Find("Sir"));
    }

    [Fact]
    public void Releasing_a_scene_removes_its_objects()
    {
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes()));
        _fixture.StartClient();
        var scene = _fixture.WaitFor(ContentSystem.LoadScene("knight"));
        Assert.True(SceneObject.Find("Sir"));

        scene.Release();

        // No frame passes after the release, so the objects must be gone at once.
        Assert.Null(SceneObject.Find("Sir"));
    }
}
