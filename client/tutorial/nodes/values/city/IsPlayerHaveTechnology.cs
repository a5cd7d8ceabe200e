/*
 * Looks up the listed ids in the technology storage until one has a level above zero.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Technology;

/// <summary>Whether the player has researched at least one of these technologies.</summary>
[Unused]
public sealed class IsPlayerHaveTechnology : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<List<string>> AnyFrom;
    TechnologyStorage _technologyStorage;

    [Inject]
    void Constructor(TechnologyStorage technologyStorage) => _technologyStorage = technologyStorage;

    protected override void Definition()
    {
        AnyFrom = ValueInput<List<string>>(nameof(AnyFrom), []);
        // A null list, an empty list and an id without a stored technology count as not
        // researched. Levels 0 and 2 give true.
        CreateInjectedOutput(
            "IsContain",
            flow => flow.GetValue(AnyFrom)?.Exists(id => _technologyStorage.GetTechnology(id)?.Level > 0) ?? false
        );
    }
}
