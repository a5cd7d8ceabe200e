namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows an item that a hero wears or could wear. Closes when the item is equipped or removed.</summary>
public sealed class ArtifactPopupView : ItemCardView
{
    public const string OpenMessage = "ShowArtifactPopupNode";

    protected override void SubscribeToItem()
    {
        base.SubscribeToItem();
        Subscribe(TRY_SHOW_RUNE_SCREEN, ShowRuneScreen);
        Subscribe(ITEM_HERO_EQUIP, Close);
        Subscribe(ITEM_HERO_TAKEOFF, Close);
    }

    // Tries the uid first, because a stack that has just been locked is no longer stored under its template id.
    protected override ItemBase FindStack(string uid, string itemId) =>
        base.FindStack(uid, itemId) ?? _artifactsStorage.GetArtifactByUIDIncludeEquipped(uid, itemId);

    void Close() => GameEventMessage.SendBack(Object);
}
