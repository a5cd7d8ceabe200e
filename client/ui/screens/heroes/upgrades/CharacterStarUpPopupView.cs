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

    [Inject]
    void Construct(CacheDataController cache, PlayerController controller)
    {
        _cacheDataController = cache;
        _playerController = controller;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Listen(TRY_STAR_UP_CHARACTER, IncreaseSelectedCharacterStar);
    }

    void IncreaseSelectedCharacterStar()
    {
        StopListening(); // One star for one showing, however often the button is hit.
        GameEventMessage.SendBack(Object);
        _playerController.IncreaseCharacterStar(
            _cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME)
        );
    }
}
