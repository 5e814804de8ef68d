using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.DataProtection;
using Wire;

namespace Engine;

/// <summary>Small values that outlive the program. A change is read back at once and written to the disk beside the frame.</summary>
public sealed class Preferences : Component
{
    const string FileName = "preferences.json";

    /// <summary>The file holds the key to the guest account, so it is there twice.</summary>
    const string SpareName = "preferences.spare.json";

    readonly DataFolder _files;
    readonly Dictionary<string, string> _values;
    readonly Dictionary<string, string> _secrets = [];
    readonly Lazy<IDataProtector> _protector;
    Task<bool> _saving = Task.FromResult(true);
    bool _hasChanged;

    public Preferences(DataFolder files)
    {
        _files = files;
        _values = Load();
        _protector = new(() => DataProtectionProvider
            .Create(new DirectoryInfo(files.PathOf("keys")), keys => keys.SetApplicationName("zozi"))
            .CreateProtector("preferences"));
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetText(string key, string otherwise = "") => _values.GetValueOrDefault(key, otherwise);

    public int GetInt(string key, int otherwise = 0) => int.TryParse(GetText(key), CultureInfo.InvariantCulture, out int n) ? n : otherwise;

    public double GetReal(string key, double otherwise = 0) =>
        double.TryParse(GetText(key), CultureInfo.InvariantCulture, out double number) ? number : otherwise;

    public void SetText(string key, string value)
    {
        _hasChanged |= _values.GetValueOrDefault(key) != value;
        _values[key] = value;
    }

    public void SetInt(string key, int value) => SetText(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetReal(string key, double value) => SetText(key, value.ToString(CultureInfo.InvariantCulture));

    public void Delete(string key)
    {
        _secrets.Remove(key);
        _hasChanged |= _values.Remove(key);
    }

    /// <summary>A text that lies encrypted on the disk, with a key that only this user of the computer can read.</summary>
    public string GetSecret(string key, string otherwise = "")
    {
        if (!_secrets.ContainsKey(key) && Has(key) && WithKeys(keys => keys.Unprotect(GetText(key))) is { } secret)
            _secrets[key] = secret;
        return _secrets.GetValueOrDefault(key, otherwise);
    }

    /// <summary>Where no key can be kept, the secret lasts until the program ends.</summary>
    public void SetSecret(string key, string value)
    {
        _secrets[key] = value;
        if (WithKeys(keys => keys.Protect(value)) is { } hidden)
            SetText(key, hidden);
        else
            _hasChanged |= _values.Remove(key);
    }

    protected override void Update(float seconds)
    {
        if (!_hasChanged || !_saving.IsCompleted)
            return;
        byte[] bytes = TakeChanges();
        _saving = Loop.Background(() => Task.FromResult(Save(bytes)));
    }

    protected override void Destroyed()
    {
        // A disk that refused the last change may have room again.
        if (!_saving.Result || _hasChanged)
            Save(TakeChanges());
    }

    string? WithKeys(Func<IDataProtector, string> work)
    {
        try
        {
            return work(_protector.Value);
        }
        catch (Exception fault) when (fault is CryptographicException or FormatException or IOException or UnauthorizedAccessException)
        {
            Log.Once("The key that protects the sign-in could not be read or kept.");
            return null;
        }
    }

    byte[] TakeChanges()
    {
        _hasChanged = false;
        var json = new JsonObject(_values.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));
        return Encoding.UTF8.GetBytes(json.ToJsonString());
    }

    bool Save(byte[] bytes) => _files.Write(FileName, bytes) && _files.Write(SpareName, bytes);

    Dictionary<string, string> Load()
    {
        if (_files.Read(FileName) is not { } bytes)
            return [];
        var stored = Payload.Parse(bytes);
        if (!stored.IsObject)
        {
            stored = Payload.Parse(_files.Read(SpareName));
            _hasChanged = true;
            Log.Trouble(stored.IsObject
                ? "Your settings file was broken and has been restored from its copy."
                : "Your settings file was broken: the game starts with fresh settings.");
        }

        return stored.Members.DistinctBy(member => member.Key).ToDictionary(member => member.Key, member => member.Value.Text ?? "");
    }
}
