namespace Korvo.Game.ItemRequests;

/// <summary>The actions that a tutorial allows for a citizen's request. Without a tutorial, all are allowed.</summary>
[Unused]
public sealed class ItemRequestRestrictions
{
    public bool IsRejectAllowed;
    public bool IsPriceUpAllowed;
    public bool IsPriceLowAllowed;
    public bool IsSmallTalkAllowed;
    public bool IsChangeTargetItemAllowed;
    public bool IsSelectOtherRequestAllowed;
    public bool IsConfirmAllowed;
    public bool IsShowNextRequestAfterCompleteAllowed;
}
