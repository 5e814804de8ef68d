/*
 * Makes real connections fail in different ways on the local machine and checks the sentence that
 * the player gets for each. Site plays the other end: it listens on a free port and gives every
 * caller one fixed answer, or closes the port again. Web is tried with single requests and with a
 * WebSocket line, the latter needing its loop drained by hand. The last test uses the simulated
 * game instead, to follow the sentence to the screen and into the log.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Game.Tests;

/// <summary>Each way to miss a server has a sentence of its own, over real sockets.</summary>
public sealed class UnreachableTests
{
    const string NoGameServer = "What answers there is no server of this game.";
    /// <summary>
    /// An empty body of declared length lets the client finish reading without waiting for the
    /// connection to close.
    /// </summary>
    const string Page = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
    const string BadGateway = "HTTP/1.1 502 Bad Gateway\r\nContent-Length: 0\r\n\r\n";

    /// <summary>
    /// Serves as the longest wait for a line's error and as the time for which a silent site holds
    /// back.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    [AvaloniaTheory]
    [InlineData("http", null, "No server listens there. Is the port right?")]
    [InlineData("http", "SSH-2.0-server\r\n", NoGameServer)]
    [InlineData("http", "", NoGameServer)]
    [InlineData("http", BadGateway, "It answers with an error. The server behind it may be off.")]
    [InlineData("http", "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n", NoGameServer)]
    [InlineData("https", Page, "Its certificate is not valid, or it doesn't speak https.")]
    [InlineData("https", "foreign certificate", "Its certificate is not valid, or it doesn't speak https.")]
    public async Task A_request_that_fails_says_why(string scheme, string? answer, string reason)
    {
        using var site = new Site(answer);
        var result = await new Web(NewLoop(), null, null).GetAsync($"{scheme}://{site.Place}/");
        Assert.Equal(reason, result.Reason);
    }

    [AvaloniaFact]
    public async Task What_a_redirection_leads_to_is_no_answer_to_a_question_that_was_lost_on_the_way()
    {
        using var home = new Site(Page);
        // The target would answer 200, so a client that followed the redirection would report
        // success although the body had not arrived.
        using var site = new Site($"HTTP/1.1 301 Moved Permanently\r\nLocation: http://{home.Place}/\r\nContent-Length: 0\r\n\r\n");
        var result = await new Web(NewLoop(), null, null).SendAsync(new($"http://{site.Place}/") { Body = "{}" });
        Assert.False(result.IsOk);
        Assert.Equal("It sends callers to another address. Does that begin with https?", result.Reason);
    }

    [AvaloniaTheory]
    [InlineData(null, "No server listens there. Is the port right?")]
    [InlineData(Page, "It answers, but lets no WebSocket through. A proxy may lack a setting.")]
    [InlineData(BadGateway, "It answers with an error. The server behind it may be off.")]
    public void A_line_that_can_not_be_opened_says_why(string? answer, string reason)
    {
        using var site = new Site(answer);
        var loop = NewLoop();
        string? heard = null;
        using var line = new Web(loop, null, null).SocketTo(() => $"http://{site.Place}", [], new());
        line.Error += (_, why) => heard = why;
        line.Open();

        // No one else runs this loop, so the error is delivered only when the queue is drained
        // here. Each poll drains first and then looks.
        Assert.True(SpinWait.SpinUntil(() => DrainUntil(() => heard is not null), Patience));
        Assert.Equal(reason, heard);

        bool DrainUntil(Func<bool> holds)
        {
            loop.Thread.Drain(loop.Time);
            return holds();
        }
    }

    [AvaloniaFact]
    public async Task A_name_that_is_unknown_and_a_server_that_keeps_silent_are_told_apart()
    {
        using var silent = new Site("silence");
        var web = new Web(NewLoop(), null, null);

        // Names under .invalid are reserved and don't resolve, so the failure is one of name
        // lookup.
        Assert.Equal("This name is unknown. Is it spelled right?", (await web.GetAsync("http://nowhere.invalid:4580/")).Reason);
        // Half a second is far below the site's twenty, so the request's own time limit ends the
        // wait.
        Assert.Equal("No answer comes. A firewall may be in the way.", (await web.GetAsync($"http://{silent.Place}/", seconds: .5)).Reason);
    }

    [AvaloniaFact]
    public void Under_the_sentence_stand_the_address_and_the_reason_and_both_are_in_the_log()
    {
        using var game = Testgame.Launched();
        using var log = new StringWriter();
        Log.Output = log;
        game.World.Wire.Answer(Line.TokenPath, 502);
        string expected = $"{game.World.Address.Scheme}://{game.World.Address.Host}:{game.World.Address.Port}\nIt answers with an error.";

        Connection.logintoServer();
        game.Pass(4);
        Assert.True(game.Sees(expected));
        // Some 21 seconds after the login began, the sentence must stand under the heading of the
        // dialog as well.
        game.Pass(17);
        Assert.True(game.Sees($"Check Your Internet Connection\n{expected}"));
        // Single also means that repeated attempts with the same reason don't fill the log.
        Assert.Single(log.ToString().Split('\n'), line => line.Contains("can't be reached: It answers with an error."));

        game.World.Wire.Mend();
        game.ExpectUsableHome(within: 30);
        Assert.Equal("", Connection.trouble);
    }

    /// <summary>
    /// Real sockets need real time, so this loop runs on the system clock.
    /// </summary>
    static GameLoop NewLoop() => new(new GameThread(), TimeProvider.System);

    /// <summary>Gives everybody the same answer. Without one, nothing listens at its port.</summary>
    sealed class Site : IDisposable
    {
        readonly TcpListener _listener = new(IPAddress.Loopback, 0);

        public Site(string? answer)
        {
            // Port 0 lets the system choose, and the number is known only after Start. For a null
            // answer the listener stops after that, which leaves an address where connections are
            // refused.
            _listener.Start();
            Place = $"{_listener.LocalEndpoint}";
            if (answer is null)
                _listener.Stop();
            else
                _ = Task.Run(() => ServeAsync(answer));
        }

        public string Place { get; }

        public void Dispose() => _listener.Dispose();

        /// <summary>
        /// Serves callers one after another. A caller's failed read or handshake is swallowed and
        /// the next is awaited. Disposing the listener makes the accept throw something the filter
        /// doesn't catch, which ends the loop.
        /// </summary>
        async Task ServeAsync(string answer)
        {
            while (true)
            {
                try
                {
                    using var caller = await _listener.AcceptTcpClientAsync();
                    await AnswerAsync(caller.GetStream(), answer);
                }
                catch (Exception fault) when (fault is IOException or AuthenticationException)
                {
                    // The caller has hung up.
                }
            }
        }

        static async Task AnswerAsync(NetworkStream caller, string answer)
        {
            if (answer == "silence")
                await Task.Delay(Patience);
            // The client is expected to reject the handshake, which ends here as an exception that
            // ServeAsync swallows.
            if (answer == "foreign certificate")
                await new SslStream(caller).AuthenticateAsServerAsync(OwnCertificate());
            // The request is read before answering, since closing a socket with unread data can
            // reset the connection and lose the answer. An empty answer just closes the line.
            _ = await caller.ReadAsync(new byte[4096]);
            await caller.WriteAsync(Encoding.ASCII.GetBytes(answer));
        }

        /// <summary>
        /// Valid from yesterday until tomorrow, so it isn't refused for its dates but for being
        /// self-signed and made out to another name than 127.0.0.1.
        /// </summary>
        static X509Certificate2 OwnCertificate()
        {
            using var key = RSA.Create(2048);
            var request = new CertificateRequest("CN=elsewhere.test", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
            return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        }
    }
}
