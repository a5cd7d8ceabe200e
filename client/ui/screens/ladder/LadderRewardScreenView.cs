namespace Korvo.UI.Window;

/// <summary>Opens a chest of the ladder, with rewards for victories or for a season.</summary>
public sealed class LadderRewardScreenView : BaseChestScreenView
{
    public override void PrepareShow()
    {
        base.PrepareShow();
        _buttonGroup.Object.SetActive(false);
    }
}
