namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>Whether a recipe is being crafted.</summary>
[Unused]
public sealed class IsCraftInProgress : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> CraftTemplateId;
    CraftStorage _craftStorage;

    [Inject]
    void Constructor(CraftStorage craftStorage) => _craftStorage = craftStorage;

    protected override void Definition()
    {
        CraftTemplateId = ValueInput(nameof(CraftTemplateId), "");
        CreateInjectedOutput(
            "CraftInProgress",
            flow =>
            {
                // The Uid of a recipe is the id in its table.
                string recipeId = flow.GetValue(CraftTemplateId);
                return _craftStorage.AllCraftSlots.Exists(slot =>
                    slot.IsCraftInProcess && slot.craftItem?.Uid == recipeId
                );
            }
        );
    }
}
