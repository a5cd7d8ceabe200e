namespace Korvo.Settings.Models;

/// <summary>The animator controllers for each weapon and each type of monster.</summary>
public sealed class AnimatorLinkSettings
{
    /// <summary>The first entry is also used for unknown names.</summary>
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
