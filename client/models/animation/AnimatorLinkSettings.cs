namespace Korvo.Settings.Models;

/// <summary>Which animations go with which weapon and which monster.</summary>
public sealed class AnimatorLinkSettings
{
    /// <summary>The first one also serves every name that is unknown.</summary>
    public WeaponLinkSetting[] WeaponLinks = [];
    public MobLinkSetting[] MobLinks = [];

    [Unused]
    public BaseLinkSettings GetLinkByName(string name) =>
        Find(LinkAnimatorType.Weapon, name) ?? Find(LinkAnimatorType.Mob, name);

    public BaseLinkSettings Find(LinkAnimatorType type, string name) =>
        Array.Find<BaseLinkSettings>(
            type == LinkAnimatorType.Weapon ? WeaponLinks : MobLinks,
            link => link.IsYourName(name)
        );
}
