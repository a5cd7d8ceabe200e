/*
 * Turns the battle record of an opponent's hero into the values for his card. UpdateData has to
 * run first: it stores the record and looks up the character, the role and the model string. The
 * properties work out their results from these fields on each read, with fallbacks for a missing
 * role or character, but none for a missing record.
 */
namespace Korvo.Battle.Model;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>An opponent's hero, with the data for his card.</summary>
public sealed class EnemyUnit(SpecialReactiveProperty<ClientConfigs> clientConfigs, ModelConstructor modelConstructor)
{
    BattleEntity _unit;
    UnitRoleTemplateDTO _classRole;
    CharacterConfig _characterConfig;

    /// <summary>The model string of the hero.</summary>
    string _battleModel;

    public string Id => _unit.Id;
    public int Level => _unit.Level;
    public int Power => _unit.Power;
    public Rarity Rarity => _unit.Rarity;

    /// <summary>From 0 to 1.</summary>
    public float Health => (float)_unit.Health / Math.Max(1, _unit.HealthMax);
    public string ClassIcon => _classRole?.VisualIcon ?? "";

    /// <summary>A text key.</summary>
    public string Name => _characterConfig?.GetName() ?? "";

    public AvatarSourceData AvatarData =>
        new()
        {
            Rarity = Rarity.None,
            ModelName = _battleModel,
            PhotoPresetId = GetPhotoPresetId(),
            VisualId = _characterConfig?.VisualId,
            AnimatorOverride = AnimationConst.GetAnimForWoman(_characterConfig?.IsWoman == true),
        };

    public string GetPhotoPresetId() => _classRole?.VisualPhoto ?? "Default";

    public void UpdateData(BattleEntity unit, DynamicConfig dynamicConfig)
    {
        _unit = unit;
        _characterConfig = clientConfigs.Value.Characters.GetCharacter(unit.VisualId);

        // If a class has several roles, the hero's role is unknown.
        var roles = dynamicConfig.GetRoleConfigsByClass(unit.Class);
        // With exactly one role, its icon and photo preset apply. With none or two, this call
        // assigns no role, and a null role gives an empty icon and the "Default" preset.
        if (roles.Count == 1)
            _classRole = roles[0];

        // Needs the character found above, because the model string is built from its config.
        // Missing item data counts as an empty list.
        if (_characterConfig != null)
            _battleModel = modelConstructor.GetUnitBattleModelString(
                unit.VisualItemsData ?? [],
                out _,
                _characterConfig
            );
    }

    public sealed class EnemyUnitFactory : Factory<EnemyUnit>;
}
