namespace Korvo.Payment;

using System.Text;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;

/// <summary>The web shop, which lists the products and receives payments on its own page.</summary>
public interface IWebShop
{
    /// <summary>Sets the access data for all later requests.</summary>
    void SetAccess(string token, string projectId, bool isSandbox);
    void GetPackages(
        int limit,
        int offset,
        string locale,
        string country,
        Action<WebShopCatalogue> onSuccess,
        Action<WebShopError> onError
    );

    /// <summary>Opens the payment page. One of the callbacks is called later.</summary>
    /// <param name="onClosed">Called with true if the player has closed the page.</param>
    void Purchase(string sku, Action<WebShopOrder> onPaid, Action<WebShopError> onError, Action<bool> onClosed);
}

/// <summary>
/// Accesses the web shop over HTTP. The payment page opens in the system's browser. Because of this, the client
/// requests the status of the order repeatedly until the order has ended.
/// </summary>
public sealed class WebShop(HostController hostController) : IWebShop
{
    const float StatusInterval = 1;
    const string NoReplyError = "NetworkError";

    string _token;
    string _projectId;

    public void SetAccess(string token, string projectId, bool isSandbox)
    {
        _token = token;
        _projectId = projectId;
    }

    public void GetPackages(
        int limit,
        int offset,
        string locale,
        string country,
        Action<WebShopCatalogue> onSuccess,
        Action<WebShopError> onError
    ) =>
        SendRequest(
            "packages",
            new()
            {
                Token = _token,
                ProjectId = _projectId,
                Limit = limit,
                Offset = offset,
                Locale = locale,
                Country = country,
            },
            onSuccess,
            onError
        );

    public void Purchase(string sku, Action<WebShopOrder> onPaid, Action<WebShopError> onError, Action<bool> onClosed)
    {
        string token = _token;
        SendRequest<WebShopOrder>(
            "orders",
            new()
            {
                Token = token,
                ProjectId = _projectId,
                Sku = sku,
            },
            order =>
            {
                if (Device.OpenUrl(order.Page))
                    ScheduleStatusCheck(order.Id);
                else
                    onError(CreateNoBrowserError());
            },
            onError
        );

        void ScheduleStatusCheck(int id) => Clock.After(StatusInterval, () => RequestStatus(id), unscaled: true);

        void RequestStatus(int id) =>
            SendRequest<WebShopOrder>(
                "order",
                new() { Token = token, OrderId = id },
                order => OnStatus(id, order),
                error =>
                {
                    // Tries again if the server does not reply, because the player may have paid in the meantime.
                    if (error.Type == NoReplyError)
                        ScheduleStatusCheck(id);
                    else
                        onError(error);
                }
            );

        void OnStatus(int id, WebShopOrder order)
        {
            switch (order.Status)
            {
                case WebShopOrderStatus.Open:
                    ScheduleStatusCheck(id);
                    break;
                case WebShopOrderStatus.Paid:
                    onPaid(order);
                    break;
                case WebShopOrderStatus.Closed:
                    onClosed(true);
                    break;
                case WebShopOrderStatus.Unseen:
                    onError(CreateNoBrowserError());
                    break;
            }
        }
    }

    static WebShopError CreateNoBrowserError() => new() { Type = "PageNotOpened", Message = "web_shop.no_browser" };

    void SendRequest<T>(string endpoint, WebShopRequest request, Action<T> onSuccess, Action<WebShopError> onError)
        where T : class =>
        AsyncServices.Http.Send(
            new()
            {
                Method = "POST",
                Url =
                    $"{Uri.UnescapeDataString(hostController.CurrentConnectData?.Host?.PlatformHost ?? "")}/web-shop/{endpoint}",
                Body = Encoding.UTF8.GetBytes(Json.Write(request)),
            },
            reply =>
            {
                if (reply.IsSuccess && Json.ReadOrNull<T>(reply.Text) is { } answer)
                    onSuccess(answer);
                else if (reply.Error == null && Json.ReadOrNull<WebShopError>(reply.Text) is { Type: not null } error)
                    onError(error);
                else
                {
                    VantorLog.Log(LogCategory.PAYMENT, "No answer from the web shop: " + reply.ErrorMessage);
                    onError(new() { Type = NoReplyError, Message = MessagesConst.STATUS_SERVER_NOT_AVAILABLE });
                }
            }
        );
}
