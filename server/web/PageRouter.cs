/*
 * Collects the page methods of the assembly by reflection once, then compares each request with
 * them in turn; the first match answers.
 */
namespace Korvo.LocalServer;

using System.Reflection;

/// <summary>Finds the <see cref="PageAttribute"/> method for an HTTP request, and calls it.</summary>
static class PageRouter
{
    /// <summary>
    /// A marked method with another signature makes CreateDelegate throw, which breaks the whole
    /// router and not just that page.
    /// </summary>
    static readonly (PageAttribute Page, Func<GameServer, WebRequest, WebReply> Handler)[] Routes =
    [
        .. from type in typeof(PageRouter).Assembly.GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        let page = method.GetCustomAttribute<PageAttribute>()
        where page != null
        select (page, method.CreateDelegate<Func<GameServer, WebRequest, WebReply>>()),
    ];

    public static WebReply HandleRequest(GameServer server, WebRequest request)
    {
        foreach (var (page, handler) in Routes)
        {
            if (page.Method == request.Method && MatchesRoute(request.Path, page.Path))
                return handler(server, request);
        }
        return WebReply.Error(404, "Page not found.");
    }

    static bool MatchesRoute(string path, string route)
    {
        // "/help/" also matches "/help/a" but not "/help". The home page is exempt, because each
        // path starts with "/" and would match it.
        bool includesSubpages = route != "/" && route.EndsWith('/');
        return includesSubpages ? path.StartsWith(route, StringComparison.Ordinal) : path == route;
    }
}
