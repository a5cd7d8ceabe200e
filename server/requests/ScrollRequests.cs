/*
 * Exchanges time scrolls from the player's inventory for the modifiers that the scroll's template
 * lists. The scrolls are spent first, then each modifier is checked against its limit and granted.
 * The event is published only once all have passed.
 */
namespace Korvo.LocalServer;

using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>Time scrolls. Each adds its modifiers to the city, up to a limit for each kind of modifier.</summary>
static class ScrollRequests
{
    [Request(RemoteEventName.craft_time_scroll_apply)]
    static TimeScrollApplyCallbackModel UseTimeScroll(Turn turn, UseAccelerateScrollModel request)
    {
        var scroll = turn.Config.TimeScrollTemplates.Find(template => template.Id == request.TimeScrollTemplateId);
        var stock = turn.Account.Inventory.Find(item =>
            item.Types == ItemType.TIME_SCROLL && item.TemplateId == scroll?.Id
        );
        turn.Require(scroll != null && stock != null, "error_item_not_found");

        var spent = turn.SpendItem(stock.Id, request.Amount);
        foreach (var modifier in scroll.ModifierTemplates)
        {
            var template = turn.Config.GetModifierConfig(modifier.Id);
            // Modifiers share a limit when target type and category both match, even if their
            // templates differ. With a limit of 3 and 2 active, an amount of 1 passes, but 2 is
            // refused.
            int activeCount = turn
                .Account.Modifiers.Select(active => turn.Config.GetModifierConfig(active.TemplateId))
                .Count(active => active?.TargetType == template.TargetType && active.Category == template.Category);
            // A refusal returns the scrolls.
            turn.Require(activeCount + request.Amount <= template.StackLimit, "error_scrolls_at_work");
            turn.Grant(ItemType.MODIFIER.Of(template.Id, request.Amount));
        }

        turn.Publish(new TimeScrollUsed(scroll.Id));
        return new() { Spend = [spent] };
    }
}

/// <summary>
/// Scroll holds the template's id, not the inventory item's.
/// </summary>
public sealed record TimeScrollUsed(string Scroll) : DomainEvent;
