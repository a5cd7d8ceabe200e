namespace Korvo.Settings;

using Korvo.Settings.Content;

/// <summary>The classes of heroes, by their own names and by the weapons that belong to them.</summary>
public sealed class UnitRolesConfig
{
    public List<UnitRoleConfig> UnitRoles = [];

    /// <summary>The settings for roles without their own entry.</summary>
    public UnitRoleConfig NoRoleConfig;

    public UnitRoleConfig GetRoleByUnitRoleName(string name) =>
        UnitRoles.Find(x => x.UnitRoleTemplateId == name) ?? NoRoleConfig;

    public UnitRoleConfig GetRoleByWeaponRoleName(string name) =>
        UnitRoles.Find(x => x.WeaponRoleTemplateId == name) ?? NoRoleConfig;
}
