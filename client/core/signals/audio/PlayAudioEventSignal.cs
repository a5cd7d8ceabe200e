namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Asks to play a sound.</summary>
public sealed class PlayAudioEventSignal : IGameSignal
{
    public readonly EventReference EventReference;

    /// <summary>In seconds.</summary>
    public readonly float Delay;
    public readonly AudioEventInstanceWrapper InstanceWrapper;

    public PlayAudioEventSignal(EventReference eventReference, float delay)
    {
        EventReference = eventReference;
        Delay = delay;
    }

    /// <param name="instanceWrapper">Can be used to stop or change the sound later.</param>
    public PlayAudioEventSignal(EventReference eventReference, out AudioEventInstanceWrapper instanceWrapper)
    {
        EventReference = eventReference;
        instanceWrapper = new();
        InstanceWrapper = instanceWrapper;
    }
}
