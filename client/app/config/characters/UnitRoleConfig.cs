/*
 * Describes one hero class under two separate keys, so that UnitRolesConfig can find the same
 * entry by the unit's role or by the weapon's role.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The name, icons and colours of a hero's class.</summary>
public sealed class UnitRoleConfig : ConfigEntry
{
    public string UnitRoleTemplateId;
    public string WeaponRoleTemplateId;
    public string UnitRoleLocalizationKey;
    public ContentReference UnitClassIcon;
    public ContentReference UnitClassBackgroundIcon;
    public ContentReference UnitInfoBackgroundIcon;

    [Unused]
    public ContentReference WeaponSlotBackgroundIcon;
    public Color UnitClassTextColor;
}
