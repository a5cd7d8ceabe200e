/*
 * Supplies the clan boss variant of the chest screen: it tints the chest model as the show
 * animation starts, and lets the collected rewards fly out of the icons. Both values come from the
 * BossData taken at injection.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;

/// <summary>Opens the chest that the clan has filled. Its colour depends on its level.</summary>
public sealed class ClanBossChestScreenView : NewYearChestScreenView
{
    const string Colour = "_ColorB";

    ClanBossData _bossData;
    MeshRenderer[] _renderers;

    [Inject]
    void Construct(ClansStorage clansStorage) => _bossData = clansStorage.BossData;

    protected override bool IsInRewardQueue => false;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // The renderers are looked up at the first showing only, but the colour is set each time
        // because it may have changed.
        _renderers ??= [.. _chestController.Object.GetComponentsInChildren<MeshRenderer>()];
        foreach (var renderer in _renderers)
            renderer.Material?.SetColor(Colour, _bossData.CachedRewardChestColor);
    }

    protected override void FlyRewards(FlyItemComponent fly, Transform icons) =>
        fly.FlyEachFrom(icons, _bossData.CollectedRewards);
}
