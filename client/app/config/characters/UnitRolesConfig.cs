namespace Korvo.Settings;

using Korvo.Settings.Content;

/// <summary>How the classes of heroes, and the weapons that make them, are shown.</summary>
public sealed class UnitRolesConfig
{
    public List<UnitRoleConfig> UnitRoles = [];

    /// <summary>Stands for every role that has no entry.</summary>
    public UnitRoleConfig NoRoleConfig;

    public UnitRoleConfig GetRoleByUnitRoleName(string name) =>
        UnitRoles.Find(x => x.UnitRoleTemplateId == name) ?? NoRoleConfig;

    public UnitRoleConfig GetRoleByWeaponRoleName(string name) =>
        UnitRoles.Find(x => x.WeaponRoleTemplateId == name) ?? NoRoleConfig;
}
