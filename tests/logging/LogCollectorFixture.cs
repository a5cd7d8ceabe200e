namespace Korvo.Tests.Logging;

using System.Text;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>The log stream with a collector in the test: without a network, and with the test's own clock.</summary>
public abstract class LogCollectorFixture : IDisposable
{
    readonly IDatagramTransport _transport = AsyncServices.Datagram;
    protected readonly TestTime Time = new();
    protected readonly List<string> Lines = [];

    protected LogCollectorFixture()
    {
        Clock.WallClock = Time;
        VantorLog.Reset();
        QuibrelLog.Reset();
        AsyncServices.Datagram = new InlineDatagramTransport(
            (host, port, data) => Lines.Add($"{host}:{port} {Encoding.UTF8.GetString(data)}")
        );
    }

    public virtual void Dispose()
    {
        AsyncServices.Datagram = _transport;
        Clock.WallClock = TimeProvider.System;
        VantorLog.Reset();
        QuibrelLog.Reset();
    }

    /// <summary>The last fields of each line: number, type, command, value.</summary>
    protected IEnumerable<string> LineEnds => Lines.Select(line => string.Join('|', line.Split("&&")[3..]));
}
