namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The look of one class of heroes.</summary>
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
