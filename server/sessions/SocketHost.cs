namespace Korvo.LocalServer;

using System.Net;
using System.Net.WebSockets;
using Microsoft.AspNetCore.Http.Extensions;

/// <summary>Connects a game server to real sockets, for clients on this machine only.</summary>
public sealed class SocketHost : IAsyncDisposable
{
    /// <summary>The maximum size of an HTTP request, in bytes. No real request comes near it.</summary>
    const int MaxBodySize = 16 << 10;
    const int MaxConnections = 4096;
    const string SessionCookie = "korvo-visit";
    const string BrowserCookie = "korvo-browser";

    static readonly TimeSpan TickInterval = TimeSpan.FromMilliseconds(10);
    static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(5);
    static readonly TimeSpan ThrottledWorkInterval = TimeSpan.FromSeconds(5);
    static readonly TimeSpan ShutdownTimeout = TimeSpan.FromSeconds(0.5);

    readonly GameServer _server;
    readonly WebApplication _app;
    readonly CancellationTokenSource _shutdown = new();

    /// <summary>
    /// Lets callers in one by one, in the order of their arrival. A <c>lock</c> does not promise that order, so a
    /// single client could block the others.
    /// </summary>
    readonly SemaphoreSlim _gameLock = new(1);
    readonly ConnectionLimiter _connectionLimiter = new();
    readonly PrioritySemaphore _workers = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Lets throttled work start, but only once in each <see cref="ThrottledWorkInterval"/>.</summary>
    readonly PrioritySemaphore _throttle = new(1);
    Task _gameLoop = Task.CompletedTask;

    SocketHost(GameServer server, int port)
    {
        _server = server;
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder
            .WebHost.UseKestrelCore()
            .UseSockets(sockets => sockets.MaxReadBufferSize = 4 * MaxBodySize)
            .ConfigureKestrel(kestrel =>
            {
                kestrel.Listen(IPAddress.Loopback, port, listen => listen.Use(_connectionLimiter.Wrap));
                kestrel.Limits.MaxRequestBodySize = MaxBodySize;
                kestrel.Limits.MaxRequestHeadersTotalSize = MaxBodySize;
                kestrel.Limits.MaxConcurrentConnections = MaxConnections;
                kestrel.Limits.MaxConcurrentUpgradedConnections = MaxConnections;
                kestrel.Limits.RequestHeadersTimeout = RequestTimeout;
                kestrel.AddServerHeader = false;
            });
        _app = builder.Build();
        _app.UseWebSockets(
            new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) }
        );
        _app.Run(HandleRequest);
    }

    /// <param name="port">0 for any free port, which <see cref="GameServer.Address"/> then contains.</param>
    /// <exception cref="IOException">The port is taken.</exception>
    public static async Task<SocketHost> Start(GameServer server, int port)
    {
        var host = new SocketHost(server, port);
        await host._app.StartAsync();
        server.Address = new Uri(host._app.Urls.First()).Authority;
        host._gameLoop = host.RunGameLoop();
        return host;
    }

    async Task RunGameLoop()
    {
        using var timer = new PeriodicTimer(TickInterval);
        while (!_shutdown.IsCancellationRequested)
        {
            try
            {
                await timer.WaitForNextTickAsync(_shutdown.Token);
                await RunExclusive(_server.Tick);
                _server.TickBattles(); // each battle has its own lock, so that requests are handled meanwhile
            }
            catch (OperationCanceledException) { }
            catch (Exception e)
            {
                _server.ServerLog.Error($"A server tick failed: {e}");
            }
        }
    }

    Task HandleRequest(HttpContext context)
    {
        if (!IsLocalRequest(context))
            return Forbid(context);
        return context.WebSockets.IsWebSocketRequest ? HandleWebSocket(context) : HandleHttpRequest(context);
    }

    /// <summary>
    /// Whether a request comes from a program on this machine. Browsers also let any web site send requests here, but the
    /// headers then contain the site: as the origin or, if its domain points to this machine, as the host.
    /// </summary>
    static bool IsLocalRequest(HttpContext context)
    {
        int port = context.Connection.LocalPort;
        string[] hosts = [$"127.0.0.1:{port}", $"localhost:{port}"];
        return hosts.Contains(context.Request.Host.Value, StringComparer.OrdinalIgnoreCase)
            && context.Request.Headers.Origin.All(origin => hosts.Any(host => origin == $"http://{host}"));
    }

    static Task Forbid(HttpContext context)
    {
        context.Response.StatusCode = StatusCodes.Status403Forbidden;
        return Task.CompletedTask;
    }

    Task RunExclusive(Action work) =>
        RunExclusive(() =>
        {
            work();
            return 0;
        });

    async Task<T> RunExclusive<T>(Func<T> work)
    {
        await _gameLock.WaitAsync();
        try
        {
            return work();
        }
        finally
        {
            _gameLock.Release();
        }
    }

    /// <summary>Runs slow work in the background. The limit leaves processors free for the game.</summary>
    async Task<T> RunInBackground<T>(Func<T> work, WorkPriority priority, CancellationToken cancellationToken)
    {
        if (priority == WorkPriority.Throttled)
        {
            // Released after some time instead of after the work, which limits how often such work starts.
            await _throttle.Wait(hasPriority: false, cancellationToken);
            _ = Task.Delay(ThrottledWorkInterval, CancellationToken.None)
                .ContinueWith(_ => _throttle.Release(), TaskScheduler.Default);
        }

        await _workers.Wait(hasPriority: priority == WorkPriority.High, cancellationToken);
        try
        {
            return await Task.Factory.StartNew(work, TaskCreationOptions.LongRunning); // keeps the thread pool free
        }
        finally
        {
            _workers.Release();
        }
    }

    async Task HandleHttpRequest(HttpContext context)
    {
        var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body, context.RequestAborted);
        var request = new WebRequest(
            context.Request.Method,
            new($"http://localhost{context.Request.GetEncodedPathAndQuery()}"),
            body.ToArray()
        )
        {
            SessionSecret = context.Request.Cookies[SessionCookie],
            BrowserSecret = context.Request.Cookies[BrowserCookie],
            Languages =
            [
                .. context
                    .Request.GetTypedHeaders()
                    .AcceptLanguage.OrderByDescending(language => language.Quality ?? 1)
                    .Select(language => language.Value.ToString()),
            ],
        };

        // Slow work runs outside the game's lock. Its result then creates the next reply.
        var reply = await RunExclusive(() => _server.RunWebStep(() => PageRouter.HandleRequest(_server, request)));
        while (reply.Work != null)
        {
            var next = await RunInBackground(reply.Work, reply.Priority, context.RequestAborted);
            reply = await RunExclusive(() => _server.RunWebStep(next));
        }

        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = reply.Type;
        if (reply.Location != null)
            context.Response.Headers.Location = reply.Location;
        if (reply.SessionSecret != null)
            SetCookie(context, SessionCookie, reply.SessionSecret, lifetime: null);
        if (reply.BrowserSecret != null)
            SetCookie(context, BrowserCookie, reply.BrowserSecret, lifetime: TimeSpan.FromDays(365));

        if (reply.File != null)
        {
            await SendFile(context, reply.File);
            return;
        }
        context.Response.ContentLength = reply.Body.Length;
        await context.Response.Body.WriteAsync(reply.Body, context.RequestAborted);
    }

    /// <param name="lifetime">Null for a cookie that the browser deletes when it is closed.</param>
    static void SetCookie(HttpContext context, string cookie, string secret, TimeSpan? lifetime) =>
        context.Response.Cookies.Append(
            cookie,
            secret,
            // Not marked as secure, because this server does not use https.
            new()
            {
                HttpOnly = true,
                SameSite = SameSiteMode.Lax,
                MaxAge = lifetime,
            }
        );

    /// <summary>Sends a file, or the rest of it if the client continues an interrupted download.</summary>
    static Task SendFile(HttpContext context, string file)
    {
        long length = new FileInfo(file).Length;
        long from = 0;
        var range = context.Request.GetTypedHeaders().Range?.Ranges.FirstOrDefault();
        if (range is { From: { } start, To: null } && start < length)
        {
            from = start;
            context.Response.StatusCode = StatusCodes.Status206PartialContent;
            context.Response.GetTypedHeaders().ContentRange = new(from, length - 1, length);
        }
        context.Response.ContentLength = length - from;
        return context.Response.SendFileAsync(file, from, count: null, context.RequestAborted);
    }

    async Task HandleWebSocket(HttpContext context)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        _connectionLimiter.Release(context.Connection.Id); // it does not limit web sockets
        using var end = CancellationTokenSource.CreateLinkedTokenSource(_shutdown.Token, context.RequestAborted);
        var connection = new SocketConnection(socket, end);
        var sending = connection.SendAll();
        var session = await RunExclusive(() => _server.Connect(connection));
        try
        {
            while (await connection.Receive(allowsLargeMessages: session.IsSignedIn) is { } message)
                await RunExclusive(() => session.Receive(message));
        }
        catch (Exception e) when (e is OperationCanceledException or WebSocketException) { }
        finally
        {
            await RunExclusive(session.OnClosed);
            connection.Close();
            await sending;
        }
    }

    /// <summary>Stops the server. Requests that do not finish in time are aborted.</summary>
    public async ValueTask DisposeAsync()
    {
        _shutdown.Cancel();
        await _gameLoop;
        using var timeout = new CancellationTokenSource(ShutdownTimeout);
        await _app.StopAsync(timeout.Token);
        await _app.DisposeAsync();
    }
}
