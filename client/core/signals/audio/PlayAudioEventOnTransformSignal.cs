namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Asks to play a sound at a position in the scene.</summary>
public sealed class PlayAudioEventOnTransformSignal(
    EventReference eventReference,
    Transform transform,
    PlayParameter parameter,
    bool isTrackingEnabled
) : IGameSignal
{
    public readonly EventReference EventReference = eventReference;
    public readonly Transform Transform = transform;

    /// <summary>May be null.</summary>
    public readonly PlayParameter Parameter = parameter;

    /// <summary>Whether the sound follows the object.</summary>
    public readonly bool IsTrackingEnabled = isTrackingEnabled;
}
