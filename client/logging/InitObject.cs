namespace Korvo.Logging;

using System.Runtime.InteropServices;

/// <summary>Tells the collector, at the start of a session, what the client runs on.</summary>
public sealed class InitObject(string gpu) : JsonObject
{
    public string ToJson() =>
        $"pl:{Platform}; os:{RuntimeInformation.OSDescription}; dm:{RuntimeInformation.OSArchitecture} | {Environment.MachineName}; " +
        $"cpu:{RuntimeInformation.ProcessArchitecture} x{Environment.ProcessorCount}; gd:; gpu:{gpu}; c:; vr:{typeof(InitObject).Assembly.GetName().Version}";

    static string Platform => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";
}
