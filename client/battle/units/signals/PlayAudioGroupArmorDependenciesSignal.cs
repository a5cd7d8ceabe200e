namespace Korvo.Battle.Messenger;

using Korvo.Engine;

/// <summary>Asks to play the sound of a hit, in the version for this unit's armour.</summary>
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
