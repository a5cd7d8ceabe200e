/*
 * Goes from the craft id in the signal to its recipe in the config, then to the recipe's data in
 * CraftStorage, and looks there for gear of the chosen type.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Fires when a craft for gear of this type has started.</summary>
[Unused]
public sealed class CraftStartedTriggerByType : SignalTrigger<CraftStartedSignal>
{
    ValueInput<ArtifactType> CraftType;
    CraftStorage _craftStorage;
    DynamicConfig _config;

    [Inject]
    void Construct(CraftStorage craftStorage, DynamicConfig config)
    {
        _craftStorage = craftStorage;
        _config = config;
    }

    protected override void Definition()
    {
        base.Definition();
        CraftType = ValueInput(nameof(CraftType), ArtifactType.Unarmed);
    }

    /// <summary>
    /// A missing recipe or missing data ends the chain with false. One matching result is enough: a
    /// recipe that gives a material and gear of this type matches.
    /// </summary>
    protected override bool IsTriggered(CraftStartedSignal signal) =>
        _config.CraftRecipesMap.TryGetValue(signal.CraftId, out var recipe)
        && _craftStorage.GetRecipeData(recipe.TemplateId) is { } craft
        && craft.ItemResults.Exists(item =>
            item is ItemArtifact gear && gear.Config?.Type == _flow.GetValue(CraftType)
        );
}
