namespace Korvo.MiniGame;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>The ambient sound of the forge, and the fire, which gets louder with the heat of the metal.</summary>
public sealed class MinigameForgeSounds : Component, IHaveSounds
{
    const string FireParameter = "Forge";

    /// <summary>The parameter at the highest heat.</summary>
    const float MaxFireValue = 15;

    /// <summary>In changes per second: the sound needs 1.7 seconds to follow a change of the heat.</summary>
    const float ChangeSpeed = 0.6f;

    [Authored("fire")]
    EventReference _furnaceFire;

    [Authored("air")]
    EventReference _smithAmb;

    [Authored("forged")]
    EventReference _forged;
    AudioEventInstanceWrapper _ambientInstance;
    AudioEventInstanceWrapper _furnaceFireInstance;
    GameMessenger _gameMessenger;
    float _furnaceFireOldVal;
    float _furnaceFireTargetVal;

    /// <summary>
    /// How much of the change from the old value to the target the sound has followed; complete at 1.
    /// </summary>
    float _time;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    /// <summary>The heat that the sound has reached, from 0 to 1.</summary>
    float CurrentFireHeat =>
        _furnaceFireOldVal + (_furnaceFireTargetVal - _furnaceFireOldVal) * Math.Clamp(_time, 0, 1);

    [Unused]
    public void StartPlay()
    {
        PlayAmb();
        PlayFurnace();
    }

    public void PlayAmb() => Play(_smithAmb, ref _ambientInstance);

    public void PlayFurnace() => Play(_furnaceFire, ref _furnaceFireInstance);

    /// <summary>Called in each frame, because the sound follows the heat slowly.</summary>
    /// <param name="value">The heat of the hottest item in the furnace.</param>
    public void SetFurnaceFireParam(float value)
    {
        if (!value.IsNear(_furnaceFireTargetVal))
        {
            _furnaceFireOldVal = CurrentFireHeat;
            _furnaceFireTargetVal = value;
            _time = 0;
        }
        _time += Clock.Delta * ChangeSpeed;
        _furnaceFireInstance?.SetParameter(FireParameter, CurrentFireHeat * MaxFireValue);
    }

    /// <summary>Plays the sound for a finished item.</summary>
    public void PlayForged() => _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(_forged, delay: 0));

    public void StopAmb() => _ambientInstance?.StopIfPlaying(immediate: false);

    public void StopFurnace() => _furnaceFireInstance?.StopIfPlaying(immediate: false);

    /// <summary>Stops the sounds of the forge, and plays the music of the city again.</summary>
    public void StopAll()
    {
        _gameMessenger?.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.City));
        StopAmb();
        StopFurnace();
    }

    [Unused]
    public EventReference[] GetEvents() => [_furnaceFire, _smithAmb, _forged];

    void Play(EventReference sound, ref AudioEventInstanceWrapper instance)
    {
        instance?.StopIfPlaying(immediate: true);
        // The constructor creates the instance. The audio service starts the sound in it when it receives the signal.
        _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(sound, out instance));
    }
}
