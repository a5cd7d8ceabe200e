/*
 * Chooses the currencies to show for the navigation node just entered, hands the list to
 * PlayerCurrencies and raises a message that the set has changed. The choice is made when a node
 * that uses this view starts, from authored lists. The node's name is remembered, so that a later
 * change of map region can rebuild the list without new navigation. Additional currencies arrive
 * separately by signal and raise the same message.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The bar that shows the player's currencies. Each screen can have a different selection of them.</summary>
public sealed class CurrencyScreenWindow : BaseWindow
{
    [Authored("resources"), Optional]
    ResourcesListWidget _resourcesListWidget;

    [Authored("energy"), Optional]
    SceneObject _requestsEnergyObject;

    [Authored("energyOn"), RefersTo(RefersToAttribute.Node)]
    List<string> _requestsEnergyList = [];

    [Authored("currencies")]
    List<string> _defaultCurrencies = [];

    [Authored("screens")]
    List<NodeCurrencyData> _nodeCurrencies = [];

    /// <summary>
    /// Takes precedence over the node's own entry while the tutorial step is PreHard.
    /// </summary>
    [Authored("tutorial")]
    List<string> _craftTutorialCurrencies = [];
    string _lastNode;
    bool _isNeedAddCampaignResources;
    PlayerCurrencies _playerCurrencies;
    ElementsVisibility _elementsVisibility;
    CampaignStorage _campaignStorage;
    Player _player;

    [Inject]
    void Construct(
        PlayerCurrencies playerCurrencies,
        ElementsVisibility elementsVisibility,
        CampaignStorage campaignStorage,
        Player player
    )
    {
        _playerCurrencies = playerCurrencies;
        _elementsVisibility = elementsVisibility;
        _campaignStorage = campaignStorage;
        _player = player;
        // A plain event, so Destroyed must unsubscribe by hand; the signal subscription below is
        // tied to Object instead.
        campaignStorage.OnRegionsSelected += CampaignStorageOnOnRegionsSelected;
        _gameMessenger.Subscribe<SetAdditionalCurrenciesSignal>(SetAdditionalCurrencies).AddTo(Object);
    }

    protected override void Destroyed()
    {
        // The fields are still null if the window is destroyed before Construct has run.
        if (_campaignStorage != null)
            _campaignStorage.OnRegionsSelected -= CampaignStorageOnOnRegionsSelected;
        _playerCurrencies?.SetAdditionalCurrencyList([]); // The screen that has requested them is destroyed too.
        base.Destroyed();
    }

    /// <summary>
    /// The resource list gets the press only if the base class has not handled it.
    /// </summary>
    public override bool HandleBackButton() =>
        base.HandleBackButton() || _resourcesListWidget && _resourcesListWidget.HandleBackButton();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);

        // Closes the list. It would cover the next screen, or an object that the tutorial is about to point at.
        if (message.isStarted && message.Node.Name != _lastNode)
            _resourcesListWidget.OrNull()?.HandleBackButton();
        // A node without this view leaves the currencies, the energy object and _lastNode as they
        // were.
        if (!message.Node.UsedViews.Exists(view => view.Name == ViewName))
            return;

        string node = message.Node.Name;
        if (message.isStarted)
        {
            // Must come after the comparison above, which needs the previous name to notice a
            // change of node.
            _lastNode = node;
            bool isCraftTutorial = _player.AccountInfo.TutorialStep.Value == TutorialType.PreHard;
            ApplyNodeResources(node, isCraftTutorial);
        }
        // Evaluated for messages with isStarted false too, unlike the currencies.
        bool showsEnergy = _requestsEnergyList.Contains(node) && _elementsVisibility.IsCanShowEnergyBlock;
        _requestsEnergyObject.OrNull()?.SetActive(showsEnergy);
    }

    void ApplyNodeResources(string nodeName, bool isCraftTutorial)
    {
        if (isCraftTutorial)
        {
            Show(_craftTutorialCurrencies);
        }
        else if (FindEntry(nodeName) is { } entry)
        {
            _isNeedAddCampaignResources = entry.AddCampaignResources;
            Show(GetCurrencies(entry));
        }
        else
        {
            Show(_defaultCurrencies);
        }
    }

    NodeCurrencyData FindEntry(string nodeName) => _nodeCurrencies.Find(n => n.NodeName == nodeName);

    /// <summary>
    /// Campaign currencies come first. If the missions give a, b and a, an event gives c and the
    /// entry lists d, the result is a, b, c, d. Without the flag, the entry's own list is returned,
    /// not a copy.
    /// </summary>
    List<string> GetCurrencies(NodeCurrencyData entry) =>
        entry.AddCampaignResources ? [.. GetMapScreenResources(), .. entry.CurrencyIds] : entry.CurrencyIds;

    /// <summary>
    /// The currencies that the player can win repeatedly in the current campaign, from its battles and events.
    /// </summary>
    IEnumerable<string> GetMapScreenResources() =>
        (_campaignStorage.CurrentRegion?.CurrentCampaign?.Missions ?? [])
            .OfType<GrindMission>()
            .Select(mission => mission.MainReward?.ItemId)
            .Concat(_campaignStorage.EventsHere.Select(shown => shown.EventConfig.Money))
            .Where(currency => currency != null)
            .Distinct();

    void Show(List<string> currencies)
    {
        // Set before the message is raised, so that a listener reading PlayerCurrencies finds the
        // new list.
        _playerCurrencies.SetCurrencyList(currencies);
        RaiseSetUpdated();
    }

    // Called when the map shows another region, where the player can win other currencies.
    void CampaignStorageOnOnRegionsSelected()
    {
        if (_isNeedAddCampaignResources && FindEntry(_lastNode) is { } entry)
            Show([.. GetMapScreenResources(), .. entry.CurrencyIds]);
    }

    void SetAdditionalCurrencies(SetAdditionalCurrenciesSignal signal)
    {
        // Entering another node does not clear this list; it stays until the next signal or
        // Destroyed.
        _playerCurrencies.SetAdditionalCurrencyList(signal.Currencies);
        RaiseSetUpdated();
    }

    void RaiseSetUpdated() => Raise(CURRENCY_SCREEN_SET_UPDATED);
}
