namespace Korvo.UI;

using Korvo.Const;
using Korvo.Game.Player;

/// <summary>Shows the ring that the player gets with the selected technology.</summary>
public sealed class TechnologyRingInfoPopupView()
    : TechnologySamplePopupView(ItemType.ITEM, UIConst.TECHNOLOGY_RING_CACHE_NAME, details => details.RingTemplateId);
