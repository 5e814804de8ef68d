using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Engine;

/// <summary>Small values that outlive the program. A change is read back at once and written to the disk beside the frame.</summary>
public sealed class Preferences : Component
{
    public const string FileName = "preferences.json";

    /// <summary>The secret that opens an account. A folder without it has never had one.</summary>
    public const string Token = "token";

    /// <summary>The file holds the key to the guest account, so it is there twice.</summary>
    const string SpareName = "preferences.spare.json";

    const string BrokenName = "preferences.broken.json";

    /// <summary>A sum over all values, by which damage is noticed that is still JSON. Files of earlier versions have none.</summary>
    const string SumKey = "sum";

    readonly DataFolder _files;
    readonly Dictionary<string, string> _values = [];
    readonly Dictionary<string, string> _secrets = [];
    readonly SecretKeys _keys;
    Task<bool> _saving = Task.FromResult(true);
    bool _hasChanged;

    /// <summary>The file is there but could not be opened. Nothing is written until it has been read.</summary>
    bool _isLocked;

    public Preferences(DataFolder files)
    {
        _files = files;
        _keys = new(files);
        Load();
    }

    /// <summary>Whether a folder's preferences have the key. For any thread, and it mends nothing there.</summary>
    public static bool Has(DataFolder files, string key) =>
        Array.Exists([FileName, SpareName], name => ValuesOf(Payload.Parse(files.Read(name))).ContainsKey(key));

    /// <summary>All of a folder that opens its account. For any thread.</summary>
    public static void Copy(DataFolder from, DataFolder to)
    {
        foreach (string name in SecretKeys.FilesIn(from).Append(FileName))
        {
            if (from.Read(name) is { } bytes)
                to.Write(name, bytes);
        }
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetText(string key, string otherwise = "") => _values.GetValueOrDefault(key, otherwise);

    public int GetInt(string key, int otherwise = 0) => int.TryParse(GetText(key), CultureInfo.InvariantCulture, out int n) ? n : otherwise;

    public double GetReal(string key) =>
        double.TryParse(GetText(key), CultureInfo.InvariantCulture, out double number) ? number : 0;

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

    /// <summary>Deletes what is kept for one account alone: its id is a part of the key.</summary>
    public void DeleteAllOf(string accountId)
    {
        foreach (string key in _values.Keys.Where(key => key.Contains(accountId, StringComparison.Ordinal)).ToList())
            Delete(key);
    }

    /// <summary>The first use of the keys takes longer than a frame. This has it done on another thread.</summary>
    public void OpenKeysAhead() => Task.Run(() => _keys.Hide(""));

    /// <summary>A text that lies encrypted on the disk, with a key that only this user of the computer can read.</summary>
    public string GetSecret(string key, string otherwise = "")
    {
        if (!_secrets.ContainsKey(key) && Has(key) && _keys.Reveal(GetText(key)) is { } secret)
            _secrets[key] = secret;
        return _secrets.GetValueOrDefault(key, otherwise);
    }

    /// <summary>A secret may lie on the disk, but the file or its key can't be read. Each call tries anew.</summary>
    public bool IsSecretOutOfReach(string key)
    {
        if (_secrets.ContainsKey(key))
            return false;
        if (_isLocked)
            Load();
        return _isLocked || IsUnreadable(key);
    }

    /// <summary>Where no key can be kept, the secret lasts until the program ends. One that can't be read is never destroyed.</summary>
    public void SetSecret(string key, string value)
    {
        bool isOldUnreadable = IsUnreadable(key);
        _secrets[key] = value;
        if (_keys.Hide(value) is not { } hidden)
        {
            _hasChanged |= !isOldUnreadable && _values.Remove(key);
            return;
        }

        if (isOldUnreadable)
            SetText($"{key}.unreadable.{_values.Count}", GetText(key));
        SetText(key, hidden);
    }

    protected override void Update(float seconds)
    {
        if (!_hasChanged || _isLocked || !_saving.IsCompleted)
            return;
        byte[] bytes = TakeChanges();
        _saving = Loop.Background(() => Task.FromResult(Save(bytes)));
    }

    protected override void Destroyed()
    {
        // A disk that refused the last change may have room again.
        if (!_isLocked && (!_saving.Result || _hasChanged))
            Save(TakeChanges());
    }

    bool IsUnreadable(string key) => Has(key) && GetSecret(key) is "" && !_secrets.ContainsKey(key);

    static string SumOf(Dictionary<string, string> values)
    {
        string all = string.Join('\0', values.Select(entry => $"{entry.Key}\0{entry.Value}"));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all)));
    }

    static Dictionary<string, string> ValuesOf(Payload stored) => stored.Members
        .Where(member => member.Key != SumKey)
        .DistinctBy(member => member.Key)
        .ToDictionary(member => member.Key, member => member.Value.Text ?? "");

    static bool IsWhole(Payload stored) => stored[SumKey].Text == SumOf(ValuesOf(stored));

    byte[] TakeChanges()
    {
        _hasChanged = false;
        var json = new JsonObject(_values.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));
        json[SumKey] = SumOf(_values);
        return Encoding.UTF8.GetBytes(json.ToJsonString());
    }

    bool Save(byte[] bytes) => _files.Write(FileName, bytes) && _files.Write(SpareName, bytes);

    /// <summary>What is stored holds over what was set while it could not be read.</summary>
    void Load()
    {
        byte[]? main = _files.Read(FileName);
        var stored = Payload.Parse(main);
        _isLocked = false;
        if (!IsWhole(stored))
            stored = Recover(main, stored);
        foreach (var (key, value) in ValuesOf(stored))
            _values[key] = value;
    }

    Payload Recover(byte[]? main, Payload stored)
    {
        byte[]? spare = _files.Read(SpareName);
        var copy = Payload.Parse(spare);
        if (IsWhole(copy) || (copy.IsObject && !stored.IsObject))
        {
            _hasChanged = true;
            Log.Trouble("Your settings file was broken and has been restored from its copy.");
            return copy;
        }

        if (stored.IsObject)
            return stored;
        if ((main is null && _files.Has(FileName)) || (spare is null && _files.Has(SpareName)))
        {
            _isLocked = true;
            Log.Trouble("Your settings file can't be opened. It stays as it is, and no changes are saved.");
        }
        else if ((main ?? spare) is { } broken)
        {
            _hasChanged = true;
            _files.Write(BrokenName, broken);
            Log.Trouble("Your settings file was broken: the game starts with fresh settings.");
        }

        return default;
    }
}
