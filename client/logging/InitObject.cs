namespace Korvo.Logging;

using System.Runtime.InteropServices;
using Korvo.Const;
using Korvo.Engine;

/// <summary>Describes the platform and the device for the log collector, at the start of a session.</summary>
public sealed class InitObject(string gpu) : JsonObject
{
    public string ToJson() =>
        $"pl:{SystemInfo.Current.Platform}; os:{RuntimeInformation.OSDescription}; dm:{RuntimeInformation.OSArchitecture} | {Environment.MachineName}; "
        + $"cpu:{RuntimeInformation.ProcessArchitecture} x{Environment.ProcessorCount}; gd:{Device.GraphicsCardName}; gpu:{gpu}; c:; vr:{Version}";

    static string Version => ContentSystem.LoadBuiltIn<TextAsset>(BuildConst.BUILD_VERSION_PATH)?.Text.Trim();
}
