namespace Korvo.LocalServer;

using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// Time scrolls: each puts its modifiers on the city, as long as there is room for one more of their kind.
/// </summary>
static class ScrollRequests
{
    [Request(RemoteEventName.craft_time_scroll_apply)]
    static TimeScrollApplyCallbackModel Use(Turn turn, UseAccelerateScrollModel request)
    {
        var scroll = turn.Config.TimeScrollTemplates.Find(template => template.Id == request.TimeScrollTemplateId);
        var stock = turn.Account.Inventory.Find(item =>
            item.Types == ItemType.TIME_SCROLL && item.TemplateId == scroll?.Id
        );
        turn.Require(scroll != null && stock != null, "error_item_not_found");
        var spent = turn.Take(stock.Id, request.Amount);
        foreach (var modifier in scroll.ModifierTemplates)
        {
            var template = turn.Config.GetModifierConfig(modifier.Id);
            int atWork = turn
                .Account.Modifiers.Select(modifier => turn.Config.GetModifierConfig(modifier.TemplateId))
                .Count(other => other?.TargetType == template.TargetType && other.Category == template.Category);
            turn.Require(atWork + request.Amount <= template.StackLimit, "error_scrolls_at_work");
            turn.Grant(ItemType.MODIFIER.Of(template.Id, request.Amount));
        }
        turn.Announce(new ScrollRead(scroll.Id));
        return new() { Spend = [spent] };
    }
}

/// <summary>The player has put a scroll's modifiers on the city.</summary>
public sealed record ScrollRead(string Scroll) : DomainEvent;
