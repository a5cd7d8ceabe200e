namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks whether the chosen hero shall get his next star.</summary>
public sealed class CharacterStarUpPopupView : BasePopupView
{
    CacheDataController _cacheDataController;
    PlayerController _playerController;
    IDisposable _subscription;

    [Inject] void Construct(CacheDataController cache, PlayerController controller) => (_cacheDataController, _playerController) = (cache, controller);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _subscription?.Dispose();
        _subscription = _uiMessenger.Subscribe(TRY_STAR_UP_CHARACTER, IncreaseSelectedCharacterStar);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _subscription?.Dispose();
    }

    void IncreaseSelectedCharacterStar(UIMessage message)
    {
        _subscription.Dispose(); // One star for one showing, however often the button is hit.
        GameEventMessage.SendBack(Object);
        _playerController.IncreaseCharacterStar(_cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME));
    }
}
