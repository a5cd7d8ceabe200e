/*
 * Turns signals and UI messages into sound. The injected Constructor subscribes the handlers,
 * which pass the work on to the mixer, the events player, the music player or the city sounds.
 * Banks are tracked by name, so a repeated load or the unload of an unknown bank is skipped. The
 * music player does not exist until the first SetMusicSignal, and the map handlers and the cleanup
 * allow for that. Destroying the component cleans up the music and unloads the recorded banks.
 */
namespace Korvo.Audio;

using System.Reflection;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Plays all sounds and music of the game. Other code requests them with signals. This component must exist before the
/// first bank is loaded.
/// </summary>
public sealed class AudioManager : Component
{
    /// <summary>
    /// Holds bare bank names. A name enters only after the mixer has loaded the bank, and leaves
    /// just before the mixer unloads it.
    /// </summary>
    readonly HashSet<string> _loadedBanks = [];
    readonly EventsPlayer _soundEventsPlayer = new();
    readonly CitySoundsControl _citySoundsControl = new();
    GameMessenger _gameMessenger;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    MusicPlayer _musicPlayer;
    /// <summary>
    /// Set by DISABLE_CLOUDS_SOUND_ONCE and cleared by the next CITY_PRESENTATION.
    /// </summary>
    bool _disableCloudSoundOnce;

    /// <summary>
    /// Read anew on each access, so a replaced config takes effect at the next use. The music
    /// player is only given the one that is current when it is created.
    /// </summary>
    AudioConfig Config => _clientConfigs.Value.AudioConfig;

    /// <summary>
    /// Each subscription is tied to the scene object through AddTo, so a new handler needs the same
    /// call to end together with it.
    /// </summary>
    [Inject]
    void Constructor(
        GameMessenger gameMessenger,
        UIMessenger uiMessenger,
        SpecialReactiveProperty<ClientConfigs> clientConfig
    )
    {
        _gameMessenger = gameMessenger;
        _clientConfigs = clientConfig;
        gameMessenger.Subscribe<LoadAudioBankSignal>(LoadAudioBank).AddTo(Object);
        gameMessenger.Subscribe<UnloadAudioBanksSignal>(UnloadAudioBanks).AddTo(Object);
        gameMessenger.Subscribe<SetMusicSignal>(SetMusic).AddTo(Object);
        gameMessenger.Subscribe<PlayAudioEventSignal>(PlayAudioEvent).AddTo(Object);
        gameMessenger.Subscribe<PlayAudioEventOnTransformSignal>(PlayAudioEventOnTransform).AddTo(Object);
        gameMessenger.Subscribe<SetCitySoundStatusSignal>(SetCitySoundStatus).AddTo(Object);
        uiMessenger.Subscribe(CITY_PRESENTATION, CityPresentation).AddTo(Object);
        gameMessenger.Subscribe<BuildingClickSignal>(BuildingClick).AddTo(Object);
        gameMessenger.Subscribe<SetBuildingAudioSignal>(SetBuildingAudio).AddTo(Object);
        uiMessenger.Subscribe(DISABLE_CLOUDS_SOUND_ONCE, DisableCloudSoundOnce).AddTo(Object);
        uiMessenger.Subscribe(SHOW_MAP_SCREEN_NODE, OnShowMap).AddTo(Object);
        uiMessenger.Subscribe(ON_HIDE_MAP_SCREEN_NODE, OnHideMap).AddTo(Object);
    }

    protected override void Destroyed() => UnloadAllBanks();

    // ---- banks ----

    public void LoadAudioBank(LoadAudioBankSignal signal)
    {
        string name = signal.BankAsset.Name;
        if (_loadedBanks.Contains(name))
        {
            VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"Bank {name} already lodaded");
            return;
        }

        try
        {
            // Ignores signal.PreloadSampleData, because recordings are played directly from the bank.
            Mixer.LoadBank(name, signal.BankAsset.Bytes);
            // Stays after the load: if that throws a ContentException, the name is not recorded
            // and a later signal can try again.
            _loadedBanks.Add(name);
            VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"Bank {name} lodaded");
        }
        catch (ContentException e)
        {
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, e.Message);
        }
    }

    public void UnloadAudioBanks(UnloadAudioBanksSignal signal)
    {
        foreach (string bank in signal.Banks)
            UnloadBank(bank);
        _soundEventsPlayer.Cleanup();
    }

    public void UnloadBank(string bankName)
    {
        if (!_loadedBanks.Contains(bankName))
            return;

        // The sounds are released while the bank is still loaded, because they are looked up
        // through it.
        StopAllEventsInBank(bankName);
        _loadedBanks.Remove(bankName);
        Mixer.UnloadBank(bankName);
    }

    public void UnloadAllBanks()
    {
        _musicPlayer?.Cleanup();
        // Loops over a copy, because UnloadBank removes names from the set meanwhile.
        foreach (string bank in _loadedBanks.ToArray())
            UnloadBank(bank);
        _soundEventsPlayer.Cleanup();
    }

    public void StopAllEventsInBank(string bankName)
    {
        // The lookup needs a prefix that loading and unloading do not use: the bank "City" is
        // searched as "bank:/City".
        foreach (var instance in Mixer.GetSoundsInBank("bank:/" + bankName))
            instance.Release();
    }

    // ---- music ----

    public void SetMusic(SetMusicSignal signal)
    {
        // Created by the first signal and then kept, so later signals change the music on the same
        // player.
        _musicPlayer ??= new(Config);
        _musicPlayer.SetMusic(signal.MusicType, signal.Piece);
    }

    // Does nothing before the first SetMusicSignal, because the music player does not exist yet.
    public void OnShowMap(UIMessage message) => _musicPlayer?.SetMusic(MusicPlayer.Parameter.Map);

    public void OnHideMap(UIMessage message) => _musicPlayer?.OnHideMap();

    // ---- single sounds ----

    public void PlayAudioEvent(PlayAudioEventSignal signal)
    {
        if (signal.EventReference.IsNull)
            return;

        // A delay of zero or less plays at once, within the signal's call. With a longer delay,
        // the signal's InstanceWrapper is only handed over when the timer fires, so until then
        // this request has not connected it to a sound.
        if (signal.Delay > 0)
            Clock.After(signal.Delay, Play, owner: this);
        else
            Play();

        void Play() =>
            _soundEventsPlayer.Play(
                signal.EventReference,
                transform: null,
                parameter: null,
                isTrackingEnabled: false,
                signal.InstanceWrapper
            );
    }

    /// <summary>
    /// Unlike PlayAudioEvent, this has no delay and passes no wrapper, so the sender gets no handle
    /// for stopping the sound.
    /// </summary>
    public void PlayAudioEventOnTransform(PlayAudioEventOnTransformSignal signal)
    {
        if (signal.EventReference.IsNull)
            return;

        _soundEventsPlayer.Play(
            signal.EventReference,
            signal.Transform,
            signal.Parameter,
            signal.IsTrackingEnabled,
            wrapper: null
        );
    }

    // ---- the city ----

    void SetCitySoundStatus(SetCitySoundStatusSignal signal) => _citySoundsControl.SetStatus(signal.CitySoundsStatus);

    void SetBuildingAudio(SetBuildingAudioSignal signal) =>
        _citySoundsControl.SetUpBuilding(signal.Building, signal.Transform);

    void BuildingClick(BuildingClickSignal signal)
    {
        // A click signal without a building means that the selection is cleared.
        if (signal.Building != null)
            _citySoundsControl.SelectBuilding(signal.Building);
        else
            _citySoundsControl.DeselectBuilding();
    }

    void CityPresentation(UIMessage message)
    {
        if (!_disableCloudSoundOnce)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(Config.OpenClouds, delay: 0));
        // Reset whether or not the sound was played, so several disable messages before one
        // presentation still skip a single sound, and the presentation after that is heard again.
        _disableCloudSoundOnce = false;

        _citySoundsControl.SetupAdditionalEvents(Config);
        _citySoundsControl.StartSounds();
    }

    void DisableCloudSoundOnce(UIMessage message) => _disableCloudSoundOnce = true;

    // ---- for components that report their sounds ----

    [Unused]
    public static EventReference[] GetEventReferencesFieldsValue(object obj) =>
        GetFieldsValueByType<EventReference>(obj);

    /// <summary>Returns the values of all fields with exactly this type.</summary>
    [Unused]
    public static T[] GetFieldsValueByType<T>(object obj) =>
        [
            .. obj.GetType()
                .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Where(field => field.FieldType == typeof(T))
                .Select(field => (T)field.GetValue(obj)),
        ];
}
