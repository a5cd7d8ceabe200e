namespace Korvo.Battle.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The menu of emoticons in a battle. It also shows received emoticons on the side of their sender.</summary>
public sealed class EmoticonsMenu : Component
{
    /// <summary>The list of emoticons. Its parent is activated to open the menu.</summary>
    [Authored("menu")]
    Transform _menuRoot;

    [Authored("own")]
    EmoticonShower _shower;

    /// <summary>Shows the emoticons of all other players.</summary>
    [Authored("others")]
    EmoticonShower _opponentShower;

    Player _player;
    GameMessenger _gameMessenger;
    ItemFactory _itemFactory;

    public EmoticonsLoader Loader { get; } = new();

    [Inject]
    void Construct(Player player, GameMessenger gameMessenger, ItemFactory itemFactory)
    {
        _player = player;
        _gameMessenger = gameMessenger;
        _itemFactory = itemFactory;
    }

    /// <summary>Opens the menu, or closes it if it is open.</summary>
    public void ShowMenu()
    {
        var menu = _menuRoot.Parent.Object;
        menu.SetActive(!menu.ActiveSelf);
    }

    /// <summary>Closes the menu. Returns false if it was not open.</summary>
    public bool HandleBackButton()
    {
        if (!_menuRoot.Object.ActiveInHierarchy)
            return false;

        _menuRoot.Parent.Object.SetActive(false);
        return true;
    }

    protected override void OnEnabled()
    {
        _gameMessenger.Subscribe<ShowEmoticonsSignal>(ShowEmoticons);
        _gameMessenger.Subscribe<MuteOpponentSignal>(OpponentMuted);
    }

    protected override void OnDisabled()
    {
        _gameMessenger.Unsubscribe<ShowEmoticonsSignal>(ShowEmoticons);
        _gameMessenger.Unsubscribe<MuteOpponentSignal>(OpponentMuted);
        _shower.DestroyEmoticons();
        _opponentShower.DestroyEmoticons();
        Loader.Clear();
    }

    void ShowEmoticons(ShowEmoticonsSignal signal)
    {
        foreach (var emoticon in signal.Emoticons)
        {
            var shower = emoticon.OwnerId == _player.ID ? _shower : _opponentShower;
            shower.Show(_itemFactory.GetItemEmoticon(emoticon.Id));
        }
    }

    /// <summary>
    /// Removes the opponent's waiting emoticons. The one that is being shown is not interrupted. Later ones do not
    /// arrive here, because <see cref="EmoticonsStorage"/> drops them.
    /// </summary>
    void OpponentMuted(MuteOpponentSignal signal) => _opponentShower.ClearQueue();
}
