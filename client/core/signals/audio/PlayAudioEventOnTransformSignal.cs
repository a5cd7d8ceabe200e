namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Something should be heard from a place in the world.</summary>
public sealed class PlayAudioEventOnTransformSignal(
    EventReference eventReference,
    Transform transform,
    PlayParameter parameter,
    bool isTrackingEnabled
) : IGameSignal
{
    public readonly EventReference EventReference = eventReference;
    public readonly Transform Transform = transform;

    /// <summary>Null for none.</summary>
    public readonly PlayParameter Parameter = parameter;

    /// <summary>The sound moves with the object.</summary>
    public readonly bool IsTrackingEnabled = isTrackingEnabled;
}
