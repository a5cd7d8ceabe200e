namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// An achievement in the player's profile. When the reward is collected, it flies away from the icon in this widget.
/// </summary>
public sealed class AchievementWidget : Component
{
    const string ResourceIcon = "ResourceIcon";

    [Authored("rewards")]
    AbstractPrefabSpawnerDataView _rewardSpawner;

    [Authored("collect")]
    SceneObject _collectButton;
    RectTransform _flyTransform;

    protected override void Created() => _rewardSpawner.OnObjectAdded += OnRewardAdded;

    protected override void Destroyed()
    {
        if (_rewardSpawner)
            _rewardSpawner.OnObjectAdded -= OnRewardAdded;
    }

    public RectTransform GetRewardTransform() => _flyTransform;

    public void DisableCollectButton() => _collectButton.SetActive(false);

    void OnRewardAdded(int index, SceneObject reward) =>
        _flyTransform = reward
            .GetComponentsInChildren<RectTransform>()
            .FirstOrDefault(rect => rect.Name == ResourceIcon);
}
