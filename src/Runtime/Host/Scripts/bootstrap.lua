-- Tells the loader which bundle holds which script file. Runs before any script of the game, so it may use only the script
-- API and plain Lua.

if not PLATFORM_EDITOR then
    local EncryptMgr, GameRoot = EncryptMgr, GameRoot
    local Application = Engine.Application
    local manifest_name = "LuaAssetBundle/LuaAssetBundle.lua"
    local cache_folder = Application.PersistentDataFolder .. "/" .. EncryptMgr.GetEncryptPath("BundleCache")

    local function parse(text)
        -- A manifest is only data, so a downloaded one gets no access to the globals.
        return setfenv(assert(loadstring(text, "@" .. manifest_name)), {})().bundleInfos
    end

    -- A truncated download of the manifest must not prevent every later start.
    local function read_cached()
        local cached = cache_folder .. "/" .. EncryptMgr.GetEncryptPath(manifest_name)
        if Std.IO.File.Exists(cached) then
            local fine, infos = pcall(parse, Std.IO.File.ReadAllText(cached))
            if fine and infos then
                return infos
            end
            print_error("The downloaded script manifest is corrupt, the packaged one is used: " .. tostring(infos))
        end
    end

    local function read_packaged()
        local packaged = GameRoot.GetAliasResPath("AssetBundle/" .. manifest_name)
        if EncryptMgr.IsEncryptAsset() then
            return EncryptMgr.ReadEncryptFile(Application.StreamingAssetsFolder .. "/" .. packaged)
        end
        return StreamingAssets.ReadAllText(packaged)
    end

    for name, info in pairs(read_cached() or parse(read_packaged())) do
        if name:match("lua/.+") then
            local path = cache_folder .. "/" .. EncryptMgr.GetEncryptPath("LuaAssetBundle/" .. name .. "-" .. info.hash)
            if not Std.IO.File.Exists(path) then
                path = Application.StreamingAssetsFolder .. "/"
                    .. GameRoot.GetAliasResPath(("AssetBundle/LuaAssetBundle/%s-%s"):format(name, info.hash))
            end
            for _, file in ipairs(info.deps) do
                AddLuaBundle(file, path)
            end
        end
    end
end

AddLuaBundle = nil
