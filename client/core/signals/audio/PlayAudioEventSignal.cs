namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Something should be heard.</summary>
public sealed class PlayAudioEventSignal : IGameSignal
{
    public readonly EventReference EventReference;

    /// <summary>Seconds.</summary>
    public readonly float Delay;
    public readonly AudioEventInstanceWrapper InstanceWrapper;

    public PlayAudioEventSignal(EventReference eventReference, float delay)
    {
        EventReference = eventReference;
        Delay = delay;
    }

    /// <param name="instanceWrapper">With it the sound can be stopped or changed later.</param>
    public PlayAudioEventSignal(EventReference eventReference, out AudioEventInstanceWrapper instanceWrapper)
    {
        EventReference = eventReference;
        instanceWrapper = new();
        InstanceWrapper = instanceWrapper;
    }
}
