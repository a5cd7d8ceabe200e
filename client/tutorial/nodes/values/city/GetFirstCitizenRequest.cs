/*
 * Asks the requests storage anew on each evaluation and returns its answer unchanged; which
 * request counts as first is decided by the storage, not here.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.ItemRequests;

/// <summary>Returns the first open request of a citizen.</summary>
[Unused]
public sealed class GetFirstCitizenRequest : TutorialDataUnit
{
    ItemRequestsStorage _itemRequestsStorage;

    [Inject]
    void Constructor(ItemRequestsStorage itemRequestsStorage) => _itemRequestsStorage = itemRequestsStorage;

    protected override void Definition()
    {
        CreateInjectedOutput("Request", _ => _itemRequestsStorage.GetFirstRequest());
    }
}
