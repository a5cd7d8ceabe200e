namespace Korvo.Battle.UI;

using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Shows a unit's class while heroes are placed, so that the player can use the class triangle.</summary>
public sealed class ClassCrest : Component
{
    [Authored("crest")]
    Image _image;

    DynamicConfig _config;
    RemoteBattleModel _battleModel;

    [Inject]
    void Construct(DynamicConfig config, RemoteBattleModel battleModel)
    {
        _config = config;
        _battleModel = battleModel;
    }

    /// <summary>Shows the crest whenever heroes are being placed, and hides it at all other times.</summary>
    /// <returns>Stops these changes when disposed, but leaves the crest as it is.</returns>
    public IDisposable Show(BattleEntity unit)
    {
        string icon = _config.GetRoleConfigByClass(unit.Class)?.VisualIcon;
        if (icon != null)
            _image.Sprite = UiTheme.GetPicture(icon);

        return _battleModel.Status.Subscribe(status =>
        {
            bool isPlacing = status == BattleStatus.WaitingForOpponent;
            _image.Object.SetActive(isPlacing && icon != null);
        });
    }
}
