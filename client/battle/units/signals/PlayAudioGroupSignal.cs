namespace Korvo.Battle.Messenger;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Asks to play a sound at a position on the field.</summary>
public sealed class PlayAudioGroupSignal(
    Transform transform,
    EventReference eventReference,
    PlayParameter parameter,
    bool isTrackingEnabled
) : IBattleSignal
{
    public readonly Transform Transform = transform;
    public readonly EventReference EventReference = eventReference;
    public readonly PlayParameter Parameter = parameter;
    public readonly bool IsTrackingEnabled = isTrackingEnabled;
}
