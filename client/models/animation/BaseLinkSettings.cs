namespace Korvo.Settings.Models;

using Korvo.Engine;

/// <summary>The controllers that go with a name.</summary>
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

/// <summary>How heroes move with a weapon, or with two.</summary>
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

/// <summary>How one kind of monster moves.</summary>
public sealed class MobLinkSetting : BaseLinkSettings
{
    public string MobName;
    public LinkAnimator DefaultAnimators = new();

    [Unused]
    public override LinkAnimatorType LinkAnimatorType => LinkAnimatorType.Mob;
    public override LinkAnimator DefaultLinkAnimator => DefaultAnimators;

    public override bool IsYourName(string name) => name == MobName;
}
