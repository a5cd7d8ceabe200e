namespace Korvo.Battle.Messenger;

using Korvo.Engine;

/// <summary>An impact should be heard, as it sounds on what this hero wears.</summary>
public sealed class PlayAudioGroupArmorDependenciesSignal(
    Transform transform,
    string heroId,
    EventReference eventReference
) : IBattleSignal
{
    public readonly Transform Transform = transform;
    public readonly string HeroId = heroId;
    public readonly EventReference EventReference = eventReference;
}
