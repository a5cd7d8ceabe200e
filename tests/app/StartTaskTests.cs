/*
 * Runs startup tasks one at a time against a paired client and server, and checks what they leave
 * in preferences, settings, files and device state. A test usually arranges saved state or fake
 * HTTP replies, calls Run, and compares the returned text with Done or an error message.
 * SetHttpReplies replaces the static HTTP transport and logs the requested URLs, so the number of
 * requests shows whether a result was remembered. Prefs, Device and AsyncServices are reached
 * statically, so the test collection matters: xUnit does not run tests of one collection in
 * parallel. Time passes through the pair's Step and Wait calls.
 */
namespace Korvo.Tests.App;

using System.Text;
using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Social;
using Korvo.Tasks;

/// <summary>Single tasks of the start, with faked server replies.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StartTaskTests : IDisposable
{
    /// <summary>
    /// Run returns this or an error message through the same string, so a task error with this very
    /// text would pass as success.
    /// </summary>
    const string Done = "done";
    const int FullFrameRate = 60;
    const int LowFrameRate = 31;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every case starts with its
    /// own signed-in pair and an empty URL list.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _requestedUrls = [];

    public void Dispose() => _pair.Dispose();

    GameConfig Config => _pair.GetService<SpecialReactiveProperty<GameConfig>>().Value;
    ConnectData Connection => _pair.GetService<HostController>().CurrentConnectData;
    /// <summary>
    /// Looked up at each use instead of being kept in a field, so a test that calls RestartClient
    /// reads the settings the pair holds afterwards.
    /// </summary>
    ClientSettingsController Settings => _pair.GetService<ClientSettingsController>();

    /// <summary>Runs a task to its end, and returns its error or <see cref="Done"/>.</summary>
    string Run<T>()
        where T : ITask
    {
        // Stays null until the task emits a value or fails, which is what the wait below polls
        // for.
        string end = null;
        using var running = _pair
            .GetService<TaskFactory>()
            .Create<T>()
            .Subscribe(_ => end = Done, error => end = error.Message);
        // The two extra steps let work that the task queued for the following frames happen before
        // a test checks the result.
        _pair.WaitUntil(() => end != null, typeof(T).Name).Step(2);
        return end;
    }

    /// <summary>Sets the text that each URL returns. Null stands for no reply.</summary>
    void SetHttpReplies(Func<string, string> textAt) =>
        AsyncServices.Http = new InlineHttpTransport(call =>
        {
            // Recorded before the reply is chosen, so requests that fail are counted too.
            _requestedUrls.Add(call.Url);
            // An empty text is still a reply with status 200. Null alone produces status 0 with a
            // timeout error.
            return textAt(call.Url) is { } text ? new(200, Encoding.UTF8.GetBytes(text)) : new(0, null, "timeout");
        });

    /// <summary>
    /// The name may contain a subfolder, such as "bundles/a.bundle". Tests look at whether the file
    /// exists, not at its content.
    /// </summary>
    static string CreateFile(string name)
    {
        string path = Path.Combine(Folders.Data, name);
        SafeFile.Write(path, "kept");
        return path;
    }

    /// <summary>Sets up two servers. The first never replies, and the second only after some failures.</summary>
    void UseTwoServers(int failures, string failedReply)
    {
        Config.UseServer("http://a");
        Config.RealmPaths.Add("http://b");
        // Holds the failed replies followed by one valid reply. With 3 failures, the fourth
        // request to the second server succeeds. Dequeue throws once the queue is empty, so
        // requests after the valid reply would not be answered.
        var repliesOfB = new Queue<string>([.. Enumerable.Repeat(failedReply, failures), """{"AppId":"x"}"""]);
        SetHttpReplies(url => url.StartsWith("http://b") ? repliesOfB.Dequeue() : null);
    }

    /// <summary>
    /// Covers both kinds of failure: no reply at all, and a reply that arrives but is not the
    /// expected JSON.
    /// </summary>
    [Theory]
    [InlineData(1, null)]
    [InlineData(3, "<html>")]
    public void Server_discovery_finds_a_server_that_replies_after_up_to_three_failures(
        int failures,
        string failedReply
    )
    {
        UseTwoServers(failures, failedReply);
        Assert.Equal(Done, Run<GetHostDataTask>());
        Assert.Equal("http://b", _pair.GetService<HostController>().CurrentRealmPath);
    }

    [Fact]
    public void Server_discovery_gives_up_after_four_tries_at_each_address()
    {
        // The valid reply is fifth in the queue, so a fifth try at the second server would make
        // the task succeed and this test fail.
        UseTwoServers(failures: 4, failedReply: null);
        Assert.NotEqual(Done, Run<GetHostDataTask>());
        Assert.Equal(4, _requestedUrls.Count(url => url.StartsWith("http://a")));
        Assert.Equal(4, _requestedUrls.Count(url => url.StartsWith("http://b")));
    }

    const int StageOfNewPlayers = 0;
    const int OtherStage = 2;

    [Fact]
    public void A_changed_player_stage_is_saved_and_stops_the_startup_once()
    {
        // Differs from the stage the server reports, 0, so the task has a change to find.
        Prefs.Set("PlayerStage", OtherStage);

        // The client then starts again, with the content of the new stage.
        Assert.Equal("Player stage changed", Run<GetPlayerStageTask>());
        Assert.Equal(StageOfNewPlayers, Prefs.GetInt("PlayerStage"));
        // The saved stage now matches the server's, so the same task ends normally. Had it not
        // been saved, every start would stop here again.
        Assert.Equal(Done, Run<GetPlayerStageTask>());
    }

    [Fact]
    public void A_refused_request_for_the_player_stage_keeps_the_saved_one()
    {
        Prefs.Set("PlayerStage", OtherStage);
        _pair.Server.Game.FailNextRequest(RemoteEventName.player_stage, "error_server");
        // The server's error text comes back as the task's error, which distinguishes a refusal
        // from a changed stage.
        Assert.Equal("error_server", Run<GetPlayerStageTask>());
        Assert.Equal(OtherStage, Prefs.GetInt("PlayerStage"));

        // The next request is answered.
        Assert.Equal("Player stage changed", Run<GetPlayerStageTask>());
        Assert.Equal(StageOfNewPlayers, Prefs.GetInt("PlayerStage"));
    }

    [Fact]
    public void Cached_content_and_settings_are_deleted_when_the_server_changes_their_version()
    {
        string[] files = [CreateFile("bundles/a.bundle"), CreateFile("locale/en.json"), CreateFile("Avatars/1.png")];
        string otherFile = CreateFile("something else");
        // True differs from the value after a reset, so the deletion of the settings becomes
        // visible below.
        Settings.ChangeSetting(ClientSettingType.HideDamage, true);

        StartWithServerVersion(3); // A new installation only stores the version.
        // The same version again must delete nothing. This differs from the run before, where no
        // version was stored to compare with.
        StartWithServerVersion(3);
        Assert.All(files, file => Assert.True(File.Exists(file)));
        Assert.True(Settings.GetValueBool(ClientSettingType.HideDamage));
        Assert.True(Prefs.HasKey("ConfigHash"));

        StartWithServerVersion(4);
        Assert.All(files, file => Assert.False(File.Exists(file)));
        Assert.False(Settings.GetValueBool(ClientSettingType.HideDamage));
        Assert.False(Prefs.HasKey("ConfigHash"));
        // Deletion is limited to certain folders: a file directly in the data folder survives the
        // new version.
        Assert.True(File.Exists(otherFile));

        // Sets both versions before running both tasks, and requires each task to end normally
        // even when it deletes something.
        void StartWithServerVersion(int version)
        {
            Connection.ClearAllPhoto = version;
            Connection.ClearAllVersion = version;
            Assert.Equal(Done, Run<RemoveContentTask>());
            Assert.Equal(Done, Run<RemovePhotoTask>());
        }
    }

    /// <summary>A missing version stands for a new installation, so 0 must be stored, too.</summary>
    [Fact]
    public void Content_from_version_0_is_deleted_by_the_next_version()
    {
        string file = CreateFile("bundles/a.bundle");
        // The first pass stores version 0 and the second finds 1. The check at the top of the
        // second pass shows that version 0 deleted nothing. If 0 were not stored, version 1 would
        // look like a new installation and the file would survive.
        for (int version = 0; version <= 1; version++)
        {
            Assert.True(File.Exists(file));
            Connection.ClearAllVersion = version;
            Assert.Equal(Done, Run<RemoveContentTask>());
        }
        Assert.False(File.Exists(file));
    }

    /// <summary>
    /// The path names a subfolder but resolves to the data folder, so comparing the unresolved text
    /// with the folder's path would not catch it.
    /// </summary>
    [Fact]
    public void The_data_folder_itself_is_never_deleted() =>
        Assert.Throws<InvalidOperationException>(() => DataFolder.Delete(Folders.Data + "/bundles/.."));

    [Fact]
    public void New_texts_are_downloaded_once_and_a_failed_language_affects_no_other()
    {
        // German gets no reply and French a reply that is not JSON, so both ways to fail are
        // covered. The version ends with a line break, and the second download must still
        // recognise it as unchanged.
        SetHttpReplies(url =>
            url switch
            {
                _ when url.EndsWith("version") => "new\n",
                _ when url.EndsWith("de.json") => null,
                _ when url.EndsWith("fr.json") => "<html>",
                _ => """{"Dict":[{"Key":"button.ok","Value":"Aye"}]}""",
            }
        );
        // The order matters: the language is set, then the texts are downloaded, and then the
        // update makes the new texts available to Translate.
        Run<InitLocaleTask>();
        Assert.Equal(Done, Run<DownloadLocalizationTask>());
        Assert.Equal(Done, Run<UpdateLocaleTask>());
        const int languages = 12;
        const int failedLanguages = 2; // German and French.
        // Expects 12 - 2 = 10 files, so the unreadable French reply must not be written to the
        // folder either.
        Assert.Equal(
            languages - failedLanguages,
            Directory.GetFiles(Path.Combine(Folders.Data, "locale"), "*.json").Length
        );
        Assert.Equal("Aye", "button.ok".Translate());

        // Cleared so that the check below sees the requests of the second run alone.
        _requestedUrls.Clear();
        Run<DownloadLocalizationTask>();
        Assert.EndsWith("version", Assert.Single(_requestedUrls)); // The failed languages wait for the next version, too.
    }

    [Fact]
    public void If_no_language_can_be_downloaded_the_next_start_tries_again()
    {
        SetHttpReplies(url => url.EndsWith("version") ? "new" : null);
        Run<InitLocaleTask>();
        Assert.Equal(Done, Run<DownloadLocalizationTask>());
        int requests = _requestedUrls.Count;
        Assert.Equal(Done, Run<DownloadLocalizationTask>());
        // A repeated run makes the same requests again. If the version had been stored despite the
        // failures, the second run would ask for the version alone and the total would be lower.
        Assert.Equal(2 * requests, _requestedUrls.Count);
    }

    [Fact]
    public void An_unreadable_configuration_does_not_replace_the_saved_one()
    {
        var hash = ConfigClientLogic.GetClientHash();
        var config = ConfigClientLogic.LoadConfigFromPersistantData();
        SetHttpReplies(_ => "no gzip");
        Assert.Equal(Done, Run<DownloadConfigTask>());
        Assert.Empty(_requestedUrls); // The saved one is still current.

        // Makes the saved configuration outdated, so the task has a reason to download.
        Connection.Realm.ConfigVersion++;
        Assert.Equal(Done, Run<DownloadConfigTask>());
        // Proves that a download was attempted. Without this check, the unchanged hash and
        // configuration would also fit a task that did nothing.
        Assert.Single(_requestedUrls);
        Assert.Equal(hash, ConfigClientLogic.GetClientHash());
        Assert.Equal(config, ConfigClientLogic.LoadConfigFromPersistantData());
    }

    /// <summary>
    /// The limit lies between the two rates, a gain of 0.0009 and one of 0.0011 per minute. The
    /// faster download must pass throughout the three minutes, because HasStalled is never set back
    /// to false.
    /// </summary>
    [Theory]
    [InlineData(0.0009f, true)]
    [InlineData(0.0011f, false)]
    public void A_download_fails_if_almost_nothing_arrives_for_a_minute(float perMinute, bool isStalled)
    {
        var download = new SlowDownload(_pair.GetService<GameMessenger>());
        download.Start();
        for (int minute = 1; minute <= 3; minute++)
        {
            download.Progress += perMinute;
            _pair.Wait(TimeSpan.FromMinutes(1));
        }
        Assert.Equal(isStalled, download.HasStalled);
    }

    // A restart cancels the tasks of the last start. They must not report a lost server in the new one.
    [Fact]
    public void A_cancelled_task_does_not_fail_when_its_time_is_over()
    {
        var log = LogRecorder.StartRecording();
        var bus = _pair.GetService<GameMessenger>();
        // Neither task can finish by itself: no initial scene is delivered, and the screen name
        // does not exist. Only their time limits could end them.
        ITask[] waiting =
        [
            new ReceiveInitialSceneTask(bus, new InitialGameScene()),
            _pair.GetService<TaskFactory>().Create<WaitUINodeTask>().Init("no such screen"),
        ];
        // Disposing right after subscribing cancels the task while it is still waiting.
        foreach (var task in waiting)
            task.Subscribe(_ => { }, _ => { }).Dispose();

        // A timer left behind by a cancelled task would run out during this wait and write its
        // error to the log.
        _pair.Wait(TimeSpan.FromMinutes(2));
        Assert.DoesNotContain(log.Records, record => record.Contains("TaskError"));
    }

    /// <summary>
    /// Starts twice with this reply to the request for the device score, and returns the number of requests.
    /// </summary>
    int StartTwiceWithDeviceScore(string reply)
    {
        // A total of 1 means that the first run kept its result, and 2 that the second run had to
        // ask again.
        SetHttpReplies(_ => reply);
        Run<GetDeviceScoreTask>();
        Run<GetDeviceScoreTask>();
        return _requestedUrls.Count;
    }

    /// <summary>
    /// The rows sit on both sides of each limit: 3500, 8200 and 15000 still belong to the lower
    /// group. VSync has its own limit, so a high graphics level does not imply it.
    /// </summary>
    [Theory]
    [InlineData(3500, GraphicLevelTypes.Low, false)]
    [InlineData(3501, GraphicLevelTypes.Medium, false)]
    [InlineData(8200, GraphicLevelTypes.Medium, false)]
    [InlineData(8201, GraphicLevelTypes.High, false)]
    [InlineData(15000, GraphicLevelTypes.High, false)]
    [InlineData(15001, GraphicLevelTypes.High, true)]
    public void The_device_score_is_requested_once_and_determines_the_graphics_settings(
        int score,
        GraphicLevelTypes level,
        bool hasVSync
    )
    {
        Assert.Equal(1, StartTwiceWithDeviceScore($$"""{"score":{{score}}}"""));
        Assert.Equal(level, Settings.GraphicLevel);
        Assert.Equal(hasVSync, Device.VSync);
        Assert.Equal(LowFrameRate, Device.MaxFrameRate); // Every score selects it.
    }

    /// <summary>
    /// The result equals that of a score up to 3500, but it is not kept, hence the second request.
    /// </summary>
    [Fact]
    public void An_unreadable_device_score_counts_as_the_lowest_and_is_requested_again()
    {
        Assert.Equal(2, StartTwiceWithDeviceScore("<html>"));
        Assert.Equal(GraphicLevelTypes.Low, Settings.GraphicLevel);
        Assert.False(Device.VSync);
        Assert.Equal(LowFrameRate, Device.MaxFrameRate);
    }

    /// <summary>
    /// Unlike an unreadable reply, a missing one changes no setting: the level stays high and the
    /// frame rate full.
    /// </summary>
    [Fact]
    public void Without_a_device_score_the_default_settings_stay_and_it_is_requested_again()
    {
        Assert.Equal(2, StartTwiceWithDeviceScore(null));
        Assert.Equal(GraphicLevelTypes.High, Settings.GraphicLevel);
        Assert.False(Device.VSync);
        Assert.Equal(FullFrameRate, Device.MaxFrameRate);
    }

    /// <summary>
    /// The first row overrides both values. In the second, the entries "Rain" and "99" do not
    /// prevent the graphics level from being read, and the absent post-processing keeps its
    /// default. The last three hold nothing usable, so quality 3 and post-processing apply.
    /// </summary>
    [Theory]
    [InlineData("""{"DataValues":{"GraphicsLevel":{"IntValue":1},"PostProcessing":{"BoolValue":false}}}""", 1, false)]
    [InlineData("""{"DataValues":{"Rain":{"IntValue":9},"99":{},"GraphicsLevel":{"IntValue":1}}}""", 1, true)]
    [InlineData("""{"DataValues":{"GraphicsLevel":null}}""", 3, true)]
    [InlineData("""{"DataValues":null}""", 3, true)]
    [InlineData("{", 3, true)]
    public void Valid_stored_settings_override_the_defaults(string stored, int quality, bool hasPostProcessing)
    {
        // Must be written before the restart, since the client reads its stored settings when it
        // starts.
        Prefs.Set("ClientSettings", stored);
        _pair.RestartClient();
        Assert.Equal(quality, Device.Quality);
        Assert.Equal(hasPostProcessing, Settings.GetValueBool(ClientSettingType.PostProcessing));
        Assert.Equal(1f, Settings.GetValueFloat(ClientSettingType.AudioMusic)); // It is never stored here.
    }

    [Fact]
    public void A_new_frame_rate_is_applied_before_the_event_of_its_setting_is_raised()
    {
        const int DebugFrameRate = 6;
        // Stores the device's frame rate at the moment the handler runs. If the event came before
        // the change, the previous rate would be recorded.
        var events = new List<(ClientSettingType Setting, int FrameRateThen)>();
        Settings.SubscribeOnSettings(
            ClientSettingType.FrameRateLimit,
            (setting, _) => events.Add((setting, Device.MaxFrameRate))
        );

        // The handler is called at once for this setting, and later for every setting that changes.
        Assert.Equal([(ClientSettingType.FrameRateLimit, FullFrameRate)], events);
        events.Clear();
        Settings.ChangeSetting(ClientSettingType.FrameRateLimit, false); // In spite of its name, true is the full rate.
        Settings.ChangeSetting(ClientSettingType.DebugLowFPS, true);
        Settings.ChangeSetting(ClientSettingType.DebugLowFPS, false);
        // Traced: switching the limit setting to false gives 31, the debug setting lowers it to 6,
        // and switching that off returns to 31 and not 60, because the limit setting is still
        // false.
        Assert.Equal(
            [
                (ClientSettingType.FrameRateLimit, LowFrameRate),
                (ClientSettingType.DebugLowFPS, DebugFrameRate),
                (ClientSettingType.DebugLowFPS, LowFrameRate),
            ],
            events
        );
    }

    [Fact]
    public void A_changed_volume_is_reported_and_saved_unless_the_change_is_tiny()
    {
        var reported = new List<ClientSettingType>();
        Settings.SubscribeOnSettings(ClientSettingType.AudioMaster, (setting, _) => reported.Add(setting));
        Assert.Equal([ClientSettingType.AudioMaster], reported); // At once, and later every setting that changes.
        reported.Clear();

        Settings.ChangeSetting(ClientSettingType.AudioMusic, 0.8f);
        // A difference of 0.0005 is too small to count, so there is no second report, and the
        // restart below brings back 0.8.
        Settings.ChangeSetting(ClientSettingType.AudioMusic, 0.8005f);
        Assert.Equal([ClientSettingType.AudioMusic], reported);

        _pair.RestartClient();
        Assert.Equal(0.8f, Settings.GetValueFloat(ClientSettingType.AudioMusic));
    }

    /// <summary>
    /// In the second row, the empty part, "b", "=5" and "c=1=2" are dropped, and a=3 overwrites
    /// a=1. In the last row, a link without parameters leaves the earlier ones in place.
    /// </summary>
    [Theory]
    [InlineData("korvo://x?a=1&b=%202", "a=1 b=%202")] // The values are not URL-decoded.
    [InlineData("korvo://x?a=1&&b&=5&c=1=2&a=3", "a=3")] // Invalid parameters are skipped, and the last value counts.
    [InlineData("korvo://x?a=1?b=2", "a=1")] // The parameters end at a second question mark.
    [InlineData("korvo://x", "old=1")]
    public void A_deep_link_with_parameters_replaces_the_old_ones(string link, string parameters)
    {
        Run<InitDeepLinkTask>();
        // Reported first so that the result tells replacing from merging: a leftover old=1 would
        // show up in the joined text.
        Device.ReportDeepLink("korvo://x?old=1");
        Device.ReportDeepLink(link);
        _pair.Step();
        Assert.Equal(
            parameters,
            string.Join(' ', _pair.GetService<DeepLinkManager>().Parameters.Select(pair => $"{pair.Key}={pair.Value}"))
        );
    }

    /// <summary>Otherwise, a single broken file could make every start fail.</summary>
    [Fact]
    public void Locked_files_do_not_stop_the_startup()
    {
        Run<InitLocaleTask>(); // Sets the language.
        string checkboxes = CreateFile("ManualCraftData/Checkboxes.txt");
        string texts = string.Format(Config.LocalLocalizationFullPath, "en");
        SafeFile.Write(texts, "{}");
        _pair.ExpectsFaults = true;

        // Both files exist before they are locked, so the tasks meet files they cannot open rather
        // than missing ones.
        using (Lock(checkboxes))
        using (Lock(texts))
        {
            Assert.Equal(Done, Run<LoadManualCraftCheckboxesTask>());
            Assert.Equal(Done, Run<UpdateLocaleTask>());
        }

        // FileShare.None makes other attempts to open the file fail until this stream is disposed.
        static FileStream Lock(string file) => new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
    }

    [Fact]
    public void A_channel_can_be_muted_even_if_that_cannot_be_saved()
    {
        _pair.ExpectsFaults = true;
        // A file occupies the path where a folder is needed, so saving fails and the mute state
        // checked below has to come from memory.
        File.WriteAllText(Path.Combine(Folders.Data, "MuteData"), "no room for a folder of this name");
        var mutes = _pair.GetService<MuteController>();
        Assert.True(mutes.SetChannelMuteState(ChannelTypes.PublicChannel, "general", true));
        Assert.True(mutes.IsChannelMuted(ChannelTypes.PublicChannel, "general"));
    }

    [Fact]
    public void Memory_is_reserved_gradually_and_then_released()
    {
        const int megabyte = 1 << 20;
        const int reserve = 8;
        string end = null;
        // Subscribes directly instead of through Run, which would wait for the end and leave no
        // chance to measure halfway.
        _pair
            .GetService<TaskFactory>()
            .Create<ReserveMemoryTask>()
            .Init(reserveAmount: reserve, timeToAllocate: 2)
            .Subscribe(_ => end = Done, error => end = error.Message);
        // 50 steps make one second, so a step is 20 ms. The 60 steps further down add 1.2 seconds
        // and carry the task past its two seconds.
        _pair.Step(50); // One of the two seconds, so half of the memory is reserved.
        // The forced collection removes garbage first, so the difference between the two
        // measurements reflects memory that was still referenced.
        long halfway = GC.GetTotalMemory(forceFullCollection: true);
        _pair.Step(60);

        Assert.Equal(Done, end);
        long released = halfway - GC.GetTotalMemory(forceFullCollection: true);
        // Half of 8 MB is held at the first measurement, so between 3 and 5 MB must be gone at the
        // second.
        Assert.Equal(reserve / 2, (double)released / megabyte, tolerance: 1);
        Assert.Contains(_pair.Log, line => line.Contains($"Final allocated {reserve * megabyte} bytes in 2 seconds"));
    }

    [Fact]
    public void The_client_waits_ten_seconds_for_the_units_of_a_battle_and_then_continues()
    {
        var before = _pair.Server.Time.Now;
        Assert.Equal(Done, Run<WaitingForUnitsLoadTask>());
        // Measured on the server's clock. The margin of 0.2 seconds leaves room for the two steps,
        // 40 ms, that Run adds after the task ends.
        Assert.InRange((_pair.Server.Time.Now - before).TotalSeconds, 10, 10.2);
    }

    /// <summary>
    /// Gives the test access to the stall check of DownloadableTask without a real download: the
    /// test raises Progress itself, and the callback records a stall.
    /// </summary>
    sealed class SlowDownload(GameMessenger gameMessenger) : DownloadableTask(gameMessenger)
    {
        public bool HasStalled { get; private set; }

        public override void Start()
        {
            base.Start();
            StartDownloadCheckTimer(() => HasStalled = true);
        }
    }
}
