namespace Korvo.UI;

using Korvo.Const;
using Korvo.Game.Player;

/// <summary>The ring that comes with the chosen technology.</summary>
public sealed class TechnologyRingInfoPopupView()
    : TechnologySamplePopupView(ItemType.ITEM, UIConst.TECHNOLOGY_RING_CACHE_NAME, details => details.RingTemplateId);
