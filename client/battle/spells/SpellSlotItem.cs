namespace Korvo.Game.Spells;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>A slot for a spell that the player takes into battle, and the requirements that unlock it.</summary>
public sealed class SpellSlotItem(
    SpellSlotDto slotDto,
    RequirementsController requirementsController,
    ItemFactory itemFactory,
    DynamicConfig dynamicConfig
)
{
    readonly SpellSlotConfig _template = dynamicConfig.SpellSlotTemplate.Find(template =>
        template.SlotIndex == slotDto.Pos
    );
    List<BaseRequirementItem> _requirements;

    /// <summary>The spell in this slot; null if empty. Shares its count with the item in the list of spells.</summary>
    public SpellItem SelectedSpell { get; internal set; }
    public SpellSlotDto SlotDto => slotDto;

    public List<BaseRequirementItem> Requirements =>
        _requirements ??= [
            .. (_template?.Requirement ?? [])
                .Select(itemFactory.GetRequirementItem)
                .Where(item => item is { IsValid: true }),
        ];

    public bool IsSlotEmpty => SelectedSpell == null;
    public bool IsRequirementsComplete =>
        _template == null || requirementsController.IsRequirementsCompleted(_template.Requirement);
    public bool IsSlotLocked => !IsRequirementsComplete;
    public bool IsNeedShowZeroCountLabel => SelectedSpell is { ItemCount: 0 };

    public void UpdateData(SpellSlotDto newSlotDto) => slotDto.SpellId = newSlotDto.SpellId;

    public sealed class Factory : Factory<SpellSlotDto, SpellSlotItem>;
}
