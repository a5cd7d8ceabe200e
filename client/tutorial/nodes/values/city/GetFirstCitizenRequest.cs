namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.ItemRequests;

/// <summary>The oldest request of a citizen that is still open.</summary>
[Unused]
public sealed class GetFirstCitizenRequest : TutorialDataUnit
{
    ItemRequestsStorage _itemRequestsStorage;

    [Inject]
    void Constructor(ItemRequestsStorage itemRequestsStorage) => _itemRequestsStorage = itemRequestsStorage;

    protected override void Definition()
    {
        InjectedOutput("Request", _ => _itemRequestsStorage.GetFirstRequest());
    }
}
