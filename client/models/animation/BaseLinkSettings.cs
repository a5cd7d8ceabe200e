namespace Korvo.Settings.Models;

using Korvo.Engine;

/// <summary>The animator controllers for a weapon or a type of monster.</summary>
public abstract class BaseLinkSettings
{
    [Unused]
    public abstract LinkAnimatorType LinkAnimatorType { get; }
    public abstract LinkAnimator DefaultLinkAnimator { get; }

    public virtual bool IsYourName(string name) => false;

    [Unused]
    public virtual List<ContentReference> GetAllAssetReferences(string overrideName) =>
        DefaultLinkAnimator.GetAllAssetReferences();
}

/// <summary>The animator controllers of heroes with a certain weapon, or a pair of them.</summary>
public sealed class WeaponLinkSetting : BaseLinkSettings
{
    public string WeaponsName;
    public LinkAnimator DefaultAnimators = new();
    public List<LinkAnimatorOverride> AnimatorOverrides = [];

    [Unused]
    public override LinkAnimatorType LinkAnimatorType => LinkAnimatorType.Weapon;
    public override LinkAnimator DefaultLinkAnimator => DefaultAnimators;

    public override bool IsYourName(string name) => name == WeaponsName;

    [Unused]
    public override List<ContentReference> GetAllAssetReferences(string overrideName) =>
        [
            .. base.GetAllAssetReferences(overrideName),
            .. AnimatorOverrides.Where(x => x.Name == overrideName).SelectMany(x => x.GetAllAssetReferences()),
        ];
}

/// <summary>The animator controllers for one type of monster.</summary>
public sealed class MobLinkSetting : BaseLinkSettings
{
    public string MobName;
    public LinkAnimator DefaultAnimators = new();

    [Unused]
    public override LinkAnimatorType LinkAnimatorType => LinkAnimatorType.Mob;
    public override LinkAnimator DefaultLinkAnimator => DefaultAnimators;

    public override bool IsYourName(string name) => name == MobName;
}
