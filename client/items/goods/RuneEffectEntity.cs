/*
 * Joins the config of a rune effect with the role it belongs to, its perk and its requirements.
 * The constructor resolves the perk and the requirement items once, whereas texts are translated
 * and the requirements are checked on each read. Sorting a list of these objects uses the sort
 * order from the config.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Protocol;

/// <summary>The effect of a rune for one role, and the requirements for it.</summary>
public sealed class RuneEffectEntity : IComparable<RuneEffectEntity>
{
    readonly PerkDto _perkInfo;
    readonly TechnologyRequirementItem _technologyRequirementItem;
    readonly RequirementsController _requirementsController;

    public RuneEffectEntity(
        RuneEffectConfig effectConfig,
        UnitRoleTemplateDTO roleConfig,
        RequirementsController requirementsController,
        ItemFactory itemFactory,
        DynamicConfig cfg
    )
    {
        EffectConfig = effectConfig;
        RoleConfig = roleConfig;
        _requirementsController = requirementsController;
        // The factory can return null for a requirement, and such entries are dropped, so this
        // list can be shorter than the one in the config.
        Requirements =
        [
            .. effectConfig.Requirements.Select(itemFactory.GetRequirementItem).Where(item => item != null),
        ];
        if (effectConfig.Perks is [var perk, ..]) // An effect has only one perk.
            cfg.TryGetPerkTemplate(perk, out _perkInfo);
        // Searches the list built above, so it has to come after it. Stays null if no technology
        // is required.
        _technologyRequirementItem = Requirements.OfType<TechnologyRequirementItem>().FirstOrDefault();
    }

    public RuneEffectConfig EffectConfig { get; }
    public UnitRoleTemplateDTO RoleConfig { get; }
    public List<BaseRequirementItem> Requirements { get; }

    public string Name => EffectConfig.Name.Translate();
    public string Description => EffectConfig.Description.Translate();
    /// <summary>
    /// Checks the requirements from the config rather than the filtered items, so one without an
    /// item still counts.
    /// </summary>
    public bool IsRequirementsComplete => _requirementsController.IsRequirementsCompleted(EffectConfig.Requirements);
    public string PerkIcon => _perkInfo?.Icon ?? "";
    public string PerkName => _perkInfo?.Name.Translate() ?? "";
    public string PerkDescription => _perkInfo?.Description.Translate() ?? "";

    [Unused]
    public ContentReference RequiredTechnologyIcon => _technologyRequirementItem?.TechnologyIcon;
    /// <summary>
    /// Only the first technology requirement is named, and the text is empty if there is none.
    /// </summary>
    public string RequiredTechnologyName => _technologyRequirementItem?.TechnologyName ?? "";

    /// <summary>Effects with a lower sort order come first.</summary>
    public int CompareTo(RuneEffectEntity other) => EffectConfig.SortOrder.CompareTo(other.EffectConfig.SortOrder);

    public sealed class Factory : Factory<RuneEffectConfig, UnitRoleTemplateDTO, RuneEffectEntity>;
}
