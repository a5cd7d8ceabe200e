/*
 * Sets up a running audio manager for tests, without any audio files. Construction steps one
 * frame, publishes a container with the messengers and the audio configuration, then creates the
 * manager and sends it a bank of generated sounds. Tests drive the manager through the two
 * messengers and read the result from PlayingSounds. The container is global, so one fixture at a
 * time can be in use.
 */
namespace Korvo.Tests.Presentation;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Settings.Content;
using Korvo.Tests.Engine;
using Korvo.UI;

/// <summary>
/// The game's audio manager with its buses, and a bank in which every sound lasts a tenth of a second.
/// </summary>
sealed class AudioFixture : IDisposable
{
    public readonly Engine.GameFixture Fixture = new();
    public readonly GameMessenger Game = new();
    public readonly UIMessenger Ui = new();
    /// <summary>
    /// Field initializers run before the constructor body, so the log already records when the
    /// first bank is loaded.
    /// </summary>
    public readonly LogRecorder Log = LogRecorder.StartRecording();
    public readonly AudioManager Manager;

    /// <summary>
    /// Each event refers by name to a sound or mix that LoadBank creates, so a name changed here
    /// must change there too.
    /// </summary>
    readonly ClientConfigs _configs = new()
    {
        AudioConfig = new()
        {
            CityMusicEvent = new("city"),
            BattleMusicEvent = new("battle"),
            MapMusicEvent = new("map"),
            CityMuteSnapEvent = new("mute"),
            CityDuckSnapEvent = new("duck"),
            MusicDuckSnapEvent = new("music-duck"),
            CityAmbientEvent = new("air"),
            OpenClouds = new("clouds"),
        },
    };

    public AudioFixture()
    {
        Fixture.Step();
        var services = new Container();
        // The container is published and filled before the manager is created, so that its
        // services are there from the manager's first moment.
        Korvo.Engine.Game.GlobalContainer = services;
        services.BindInstance(Game);
        services.BindInstance(Ui);
        services.BindInstance(new SpecialReactiveProperty<ClientConfigs>(_configs));
        Manager = new SceneObject("AudioGroupManager").AddComponent<AudioManager>();
        LoadBank();
    }

    public void LoadBank()
    {
        var loops = new[] { "city", "battle", "map", "air", "forge", "mine" }.Select(name => new SoundEvent
        {
            Name = name,
            Loops = true,
            Takes = TestBank.CreateTakes(),
        });
        // A mix has no takes. It counts as playing while it is active, which is how "mute" or
        // "duck" gets into PlayingSounds.
        var mixes = new[] { "mute", "duck", "music-duck", "near" }.Select(name => new SoundEvent
        {
            Name = name,
            GroupVolumeFactors = [],
        });
        var sounds = new[] { "clouds", "click", "press", "coin" }.Select(name => new SoundEvent
        {
            Name = name,
            Takes = TestBank.CreateTakes(),
        });
        Game.RaiseEvent(
            new LoadAudioBankSignal(new("Bank", TestBank.CreateBank([.. loops, .. mixes, .. sounds])), true)
        );
    }

    /// <summary>The names of all playing sounds. A stopped sound fades out first, but a stopped mix does not.</summary>
    public string PlayingSounds
    {
        get
        {
            // Reading this property advances the game by one frame, so that requests made just
            // before it take effect. Tests that count time must include that frame.
            Fixture.Step();
            return string.Join(
                ' ',
                Mixer.GetSoundsInBank("bank:/Bank").Where(x => !x.IsStopped).Select(x => x.Event.Name).Order()
            );
        }
    }

    public void SendMessage(string message) => Ui.Raise(message);

    public void Dispose()
    {
        Fixture.Dispose();
        Korvo.Logging.VantorLog.Reset();
    }
}
