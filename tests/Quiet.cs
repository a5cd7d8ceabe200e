// What the client writes to its console belongs to the test that caused it, and is shown only when that one fails.
[assembly: CaptureConsole]
