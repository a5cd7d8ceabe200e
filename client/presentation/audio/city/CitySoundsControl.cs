namespace Korvo.Audio;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>The ambient sound and the buildings' sounds in the city, and their volume on each screen.</summary>
/// <remarks>
/// "Snap" stands for snapshot: a sound event without recordings, which changes the volume of other sounds while it
/// plays. To "duck" sounds means to make them quieter.
/// </remarks>
public sealed class CitySoundsControl
{
    readonly CitySoundEvents<string> _buildingsSnaps = new();
    readonly CitySoundEvents<string> _buildingsEvents = new();
    Sound _musicDuckSnapEvent;
    Sound _cityDuckSnapEvent;
    Sound _cityMuteSnapEvent;
    Sound _cityForgeSnapEvent;
    Sound _ambientInstance;
    CityHouse _currentBuilding;
    CitySoundsStatus _status = CitySoundsStatus.Normal;

    /// <summary>Prepares the sounds of a building, but does not start them yet.</summary>
    public void SetUpBuilding(CityHouse building, Transform position)
    {
        if (!building.BuildingSnapEvent.IsNull)
            _buildingsSnaps.TryAdd(building.Type, building.BuildingSnapEvent, position: null);
        _buildingsEvents.TryAdd(building.Type, building.BuildingSoundEvent, position);
    }

    public void SetupAdditionalEvents(AudioConfig config)
    {
        CreateIfInvalid(ref _musicDuckSnapEvent, config.MusicDuckSnapEvent);
        CreateIfInvalid(ref _ambientInstance, config.CityAmbientEvent);
        CreateIfInvalid(ref _cityDuckSnapEvent, config.CityDuckSnapEvent);
        CreateIfInvalid(ref _cityMuteSnapEvent, config.CityMuteSnapEvent);
        CreateIfInvalid(ref _cityForgeSnapEvent, config.CityForgeSnapEvent);
    }

    static void CreateIfInvalid(ref Sound instance, EventReference eventReference)
    {
        if (instance is not { IsValid: true })
            instance = Mixer.CreateSound(eventReference);
    }

    public void StartSounds()
    {
        _ambientInstance?.Start();
        _buildingsEvents.TryPlayAll();
    }

    /// <summary>
    /// Makes the building louder, and the music quieter. Does not change the music if the building has no snapshot.
    /// </summary>
    public void SelectBuilding(CityHouse building)
    {
        _buildingsSnaps.TryStop(_currentBuilding?.Type, fade: true);
        _currentBuilding = building;
        if (building.BuildingSnapEvent.IsNull)
            return;

        _buildingsSnaps.TryPlay(building.Type, building.BuildingSnapEvent, position: null);
        _musicDuckSnapEvent?.Start();
    }

    public void DeselectBuilding()
    {
        _buildingsSnaps.TryStop(_currentBuilding?.Type, fade: true);
        _musicDuckSnapEvent?.Stop(fade: true);
    }

    public void SetStatus(CitySoundsStatus status)
    {
        if (status == CitySoundsStatus.NotAffect || status == _status)
            return;

        // Before the city opens, there are no snapshots yet. The status is Normal then, which needs none.
        _status = status;
        SetActive(_cityDuckSnapEvent, status == CitySoundsStatus.Duck);
        SetActive(_cityMuteSnapEvent, status == CitySoundsStatus.Mute);
        SetActive(_cityForgeSnapEvent, status == CitySoundsStatus.Forge);
    }

    static void SetActive(Sound snapshot, bool on)
    {
        if (on)
            snapshot?.Start();
        else
            snapshot?.Stop(fade: true);
    }
}
