/*
 * Tests which content a player needs, where the catalogue is stored and when the player is asked
 * before a download. ContentUpdateHelper gets its inputs from a messenger, catalogue settings,
 * stored preferences and a reactive configuration, and the tests change these to steer it.
 * Folders.Data points to the fixture's directory, so that real files can be written and deleted.
 */
namespace Korvo.Tests.Core;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Settings.Content;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ContentUpdateTests : IDisposable
{
    readonly ContentFixture _fixture = new("* Tutorial", ("a.txt", "a"));
    readonly GameMessenger _messenger = new();
    readonly ResourceCatalogSettings _settings = new();
    readonly SpecialReactiveProperty<ClientConfigs> _configs = new();
    readonly ContentUpdateHelper _helper;

    public ContentUpdateTests()
    {
        // The folder has to be set before the preferences are loaded, and before the tests ask the
        // settings for local paths.
        Folders.Data = _fixture.Data;
        Prefs.Load();
        _helper = new(_messenger, _settings, new PrefsStorageController(), _configs);
    }

    public void Dispose()
    {
        // Static, so it must not go on pointing to the directory of a finished test.
        Folders.Data = null;
        _fixture.Dispose();
    }

    /// <summary>From stage 1 on, the label of the city's current style is added, too. Here, it is "Winter".</summary>
    [Theory]
    [InlineData(-1, "")]
    [InlineData(0, "Tutorial")]
    [InlineData(1, "Tutorial Chapters_2_3 Winter")]
    [InlineData(4, "Tutorial Chapters_2_3 Chapters_4_5 Labyrinth Chapters_6_8 MainContent Winter")]
    public void Each_player_stage_adds_its_content_labels(int stage, string labels)
    {
        // The current style "w" is looked up among the styles by its id, and the tag of the match,
        // "Winter", becomes the label. It comes last, after the labels of the stages.
        _configs.Value = new()
        {
            CityConfig = { CurrentCityStyle = "w", CityStyles = [new() { StyleId = "w", ContentTag = "Winter" }] },
        };
        Assert.Equal(labels, string.Join(' ', _helper.GetLabelsForStage(stage)));
        // GetCurrentLabels takes the stage from this preference instead of an argument, and must
        // give the same labels.
        Prefs.Set("PlayerStage", stage);
        Assert.Equal(labels, string.Join(' ', _helper.GetCurrentLabels()));

        // The style is not remembered.
        _configs.Value = null;
        // The helper reads the configuration at each call, so removing it takes effect at once.
        Assert.DoesNotContain("Winter", _helper.GetLabelsForStage(stage));
    }

    [Theory]
    [InlineData(-1, "")]
    [InlineData(0, "Tutorial")]
    [InlineData(1, "Tutorial Chapters_2_3")]
    [InlineData(4, "Tutorial Chapters_2_3 Chapters_4_5 Labyrinth Chapters_6_8 MainContent")]
    public void Until_the_configuration_is_loaded_the_label_of_the_city_style_is_missing(int stage, string labels)
    {
        Assert.Null(_configs.Value);
        Assert.Equal(labels, string.Join(' ', _helper.GetLabelsForStage(stage)));
    }

    [Fact]
    public void The_remote_paths_contain_the_address_of_the_content_server()
    {
        // The server address replaces the placeholder, and the two file extensions are appended to
        // the same base path.
        _settings.UpdateRemotePath("%need_replace%/v1/catalog", cdn: "http://cdn");
        Assert.Equal("http://cdn/v1/catalog.json", _settings.RemoteCatalogPath);
        Assert.Equal("http://cdn/v1/catalog.hash", _settings.RemoteHashPath);
    }

    [Fact]
    public void A_new_program_version_deletes_the_old_catalogue_and_asks_about_downloads_again()
    {
        _settings.Update(defaultHash: "1f", catalogName: "catalog", fileSize: "12");
        string[] catalogue =
        [
            _settings.LocalCatalogPath,
            _settings.LocalHashPath,
            _settings.EngineLocalCatalogPath,
            _settings.EngineLocalHashPath,
        ];
        // Belongs to the player and not to the catalogue, so it has to survive. It shows that the
        // folder is not simply emptied.
        string otherFile = Path.Combine(_fixture.Data, "login.data");
        foreach (string file in catalogue.Append(otherFile))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file));
            File.WriteAllText(file, "");
        }

        // Initialize comes first, so that the helper is ready to react when the signal is raised.
        _helper.Initialize();
        _messenger.RaiseEvent(new VersionUpdatedSignal(isFirstInstall: false));
        Assert.Equal([otherFile], Directory.GetFiles(_fixture.Data, "*", SearchOption.AllDirectories));
        Assert.Equal(1, Prefs.GetInt("ask_about_additional_download"));
    }

    /// <summary>Missing content of this size, which never arrives.</summary>
    sealed class StuckContentProvider(long bytes) : IContentProvider
    {
        public ContentCatalog Catalog => ContentCatalog.Empty;

        /// <summary>
        /// Ignores the packs. The catalogue is empty, so "Tutorial" matches none, and the size
        /// under test comes from the constructor alone.
        /// </summary>
        public long GetDownloadSize(IReadOnlyCollection<ContentPack> packs) => bytes;

        public void Initialize() { }

        public byte[] ReadFile(ContentLocation location) => throw new NotSupportedException();

        public ContentFile ReadBuiltIn(string name) => null;
    }

    /// <summary>
    /// One mebibyte is 1,024 × 1,024 = 1,048,576 bytes. Exactly that much is still downloaded
    /// without asking, and one byte more needs consent.
    /// </summary>
    [Theory]
    [InlineData(1_048_576, false)]
    [InlineData(1_048_577, true)]
    public void Only_downloads_over_one_mebibyte_need_confirmation(long bytes, bool isAsked)
    {
        ContentSystem.Provider = new StuckContentProvider(bytes);
        // Nullable, to tell "not answered yet" from "no". The answer arrives in a later frame, not
        // during the call.
        bool? answer = null;
        _helper.IsNeedToDownloadBundles(["Tutorial"], needed => answer = needed);
        Assert.Null(answer);
        _fixture.Step(2);
        Assert.Equal(isAsked, answer);
    }
}
